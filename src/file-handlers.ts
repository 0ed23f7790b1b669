import { dirname } from 'node:path'
import { dialog, type IpcMainInvokeEvent, ipcMain } from 'electron'
import type { DesktopFile } from '#core/desktopBridge.ts'
import { handlePortalRequest } from './channels.ts'
import { LimitError, readSelectedFiles } from './files.ts'
import { createDropGrants, readFolders } from './folders.ts'
import { ACCESS_DENIED, FILE_EXTENSIONS, trustedSender } from './policy.ts'
import { windowForPortal } from './window.ts'

const FILES_UNREADABLE =
  'No pudimos leer los archivos elegidos. Revisá que sean documentos válidos y que su tamaño no supere el máximo.'
const FOLDER_UNREADABLE = 'No pudimos leer la carpeta. Revisá que tenga documentos válidos.'

/** The folder of the last chosen files. Without it, Electron would always start in the downloads folder. */
let lastFolder: string | undefined

/** Rejects if another page has replaced the portal while the user was choosing files or they were read. */
async function rejectIfPageChanged<Result>(message: IpcMainInvokeEvent, work: Promise<Result>): Promise<Result> {
  const result = await work
  if (!trustedSender(message)) throw new Error(ACCESS_DENIED)
  return result
}

async function pickFiles(message: IpcMainInvokeEvent): Promise<DesktopFile[]> {
  const window = windowForPortal(message.sender)
  if (!window) throw new Error(ACCESS_DENIED)
  const choice = dialog.showOpenDialog(window, {
    title: 'Elegí los archivos para adjuntar',
    defaultPath: lastFolder,
    properties: ['openFile', 'multiSelections'],
    filters: [{ name: 'Documentos', extensions: FILE_EXTENSIONS.map((extension) => extension.slice(1)) }],
  })
  const { canceled, filePaths } = await rejectIfPageChanged(message, choice)
  const [firstPath] = filePaths
  if (canceled || !firstPath) return []
  lastFolder = dirname(firstPath)
  return rejectIfPageChanged(message, readSelectedFiles(filePaths))
}

/** Lets the user choose files and drop folders. The portal receives their contents, but never knows a path. */
export function installFileHandlers() {
  const drops = createDropGrants()
  let picking = false

  handlePortalRequest('desktop:pick-files', async (message) => {
    if (picking) throw new Error(ACCESS_DENIED)
    picking = true
    try {
      return await pickFiles(message)
    } catch (error) {
      throw new Error(error instanceof LimitError ? error.message : FILES_UNREADABLE)
    } finally {
      picking = false
    }
  })

  ipcMain.on('desktop:drop-folders', (message, paths: unknown) => {
    if (trustedSender(message)) drops.grant(message.sender.id, paths)
  })

  handlePortalRequest('desktop:read-dropped-folders', async (message) => {
    try {
      return await rejectIfPageChanged(message, readFolders(drops.take(message.sender.id)))
    } catch (error) {
      throw new Error(error instanceof LimitError ? error.message : FOLDER_UNREADABLE)
    }
  })

  return { forget: drops.forget }
}
