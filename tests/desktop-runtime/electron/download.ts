import { EventEmitter } from 'node:events'
import { copyFile, stat } from 'node:fs/promises'
import type { Download } from 'playwright'
import { type ElectronApi, emitCancellable, type Machine } from '../machine.ts'
import type { WebContents } from './web-contents.ts'

/**
 * Lets the program accept, save or cancel a download. Chromium first stores the file in its own folder, so the program
 * receives progress events only at the start and the end.
 */
export async function offerDownload(machine: Machine, contents: WebContents, download: Download, url: string) {
  let state: ReturnType<Electron.DownloadItem['getState']> = 'progressing'
  let dialogOptions: Electron.SaveDialogOptions = {}
  let savePath = ''
  let bytes = 0
  const item = Object.assign(new EventEmitter(), {
    getURL: () => url,
    getFilename: () => download.suggestedFilename(),
    getState: () => state,
    isPaused: () => false,
    getReceivedBytes: () => bytes,
    getTotalBytes: () => bytes,
    getSavePath: () => savePath,
    setSavePath(path) {
      savePath = path
    },
    setSaveDialogOptions(options) {
      dialogOptions = options
    },
    cancel() {
      state = 'cancelled'
    },
  } satisfies ElectronApi<Electron.DownloadItem>)

  async function receive() {
    if (state === 'progressing') savePath ||= (await machine.dialogQueue.openDialog('save', dialogOptions)).filePath
    if (!savePath || state === 'cancelled') return download.cancel().then(() => 'cancelled' as const)
    item.emit('updated', {}, state)
    const received = await download.path()
    bytes = (await stat(received)).size
    item.emit('updated', {}, state)
    await copyFile(received, savePath)
    return 'completed' as const
  }

  if (!emitCancellable(contents.session, 'will-download', {}, item, contents)) state = 'cancelled'
  state = await receive().catch(() => 'interrupted' as const)
  item.emit('done', {}, state)
}
