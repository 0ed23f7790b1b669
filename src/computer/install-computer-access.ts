import { join } from 'node:path'
import { app, type BrowserWindow, dialog, shell } from 'electron'
import { handlePortalRequest, sendToPortal } from '../channels.ts'
import { runOfficeInWorker } from '../office-files/in-worker.ts'
import { OFFICE_WORKER } from '../program-files.ts'
import type { FetchRemote } from '../session-fetch.ts'
import { portalContents, windowForPortal } from '../window.ts'
import { createControlledBrowser } from './controlled-browser.ts'
import { openControlledWindow } from './controlled-window.ts'
import { createComputer, type RequestingWindow } from './create-computer.ts'
import { approvedUrl } from './hosts.ts'
import { systemNetwork } from './system-network.ts'

type Options = { serverUrl: string; fetchRemote: FetchRemote; mainWindow(): BrowserWindow | undefined }

const createRequestingWindow = (window: BrowserWindow | undefined): RequestingWindow => ({
  isClosed: () => !window || window.isDestroyed(),
  async chooseFiles() {
    if (!window) return []
    const { canceled, filePaths } = await dialog.showOpenDialog(window, {
      title: 'Archivos que BRIVOK puede leer y trabajar como copias',
      properties: ['openFile', 'multiSelections'],
      filters: [{ name: 'Word, Excel y PowerPoint', extensions: ['docx', 'xlsx', 'pptx'] }],
    })
    return canceled ? [] : filePaths
  },
})

export function installComputerAccess({ serverUrl, fetchRemote, mainWindow }: Options) {
  const copies = join(app.getPath('userData'), 'BRIVOK', 'copias')
  const computer = createComputer({
    serverUrl,
    fetchRemote,
    resolve: systemNetwork.resolve,
    createBrowser: (hosts) =>
      createControlledBrowser(
        (url) => approvedUrl(url, hosts, systemNetwork.resolve),
        () => openControlledWindow(hosts, systemNetwork),
      ),
    runOffice: (path, action, stop) => runOfficeInWorker(OFFICE_WORKER, [path, action, copies], stop),
    openPath: (path) => shell.openPath(path),
    onState: (state) => sendToPortal(portalContents(mainWindow()), 'desktop:computer-state', state),
  })
  handlePortalRequest('desktop:computer-state', computer.state)
  handlePortalRequest('desktop:computer-enable', ({ sender }, sent) =>
    computer.enable(sent, createRequestingWindow(windowForPortal(sender))),
  )
  handlePortalRequest('desktop:computer-disable', computer.disable)
  // `before-quit` would be too early: the user may still cancel because of unsaved changes.
  app.on('will-quit', () => void computer.disable())
}
