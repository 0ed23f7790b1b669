import { EventEmitter } from 'node:events'
import type { ElectronApi, Machine } from '../machine.ts'
import type { createElectronApp } from './app.ts'
import { createElectronDialog } from './dialog.ts'
import { createMenuClass } from './menu.ts'
import { nativeImage } from './native-image.ts'
import { net } from './net.ts'
import { getOrCreateSession } from './session.ts'
import { createScreen, createShell, Notification } from './system.ts'
import type { WebContents } from './web-contents.ts'
import { BrowserWindow, WebContentsView } from './window.ts'

/** Returns what the program gets from `import … from 'electron'`. */
export function createElectronModule(machine: Machine, app: ReturnType<typeof createElectronApp>['app']) {
  const { events, handlers } = machine.ipc
  return {
    app,
    clipboard: {
      async writeText(text) {
        machine.system.clipboard = text
      },
    } satisfies ElectronApi<Electron.Clipboard>,
    dialog: createElectronDialog(machine),
    Menu: createMenuClass(machine),
    nativeImage,
    net,
    autoUpdater: new EventEmitter(),
    powerMonitor: new EventEmitter(),
    screen: createScreen(machine),
    shell: createShell(machine),
    session: { fromPartition: (partition: string) => getOrCreateSession(machine, partition) },
    protocol: {
      registerSchemesAsPrivileged([first]) {
        if (app.isReady()) throw new Error('Schemes must be registered before the app is ready.')
        machine.scheme = first?.scheme ?? ''
      },
    } satisfies ElectronApi<Electron.Protocol>,
    ipcMain: Object.assign(events, {
      handle(channel, handler) {
        if (handlers.has(channel)) throw new Error(`There is a handler for '${channel}' already.`)
        handlers.set(channel, handler)
      },
      removeHandler: (channel) => void handlers.delete(channel),
    } satisfies ElectronApi<Electron.IpcMain>),
    Notification: Object.assign(Notification.bind(null, machine), { isSupported: () => true }),
    WebContentsView: WebContentsView.bind(null, machine),
    BrowserWindow: Object.assign(BrowserWindow.bind(null, machine), {
      getAllWindows: () => [...machine.windows],
      getFocusedWindow: () => machine.focused,
      fromWebContents: (contents: WebContents) =>
        machine.windows.find((window) => window.webContents === contents) ?? null,
    }),
  } satisfies Partial<Record<keyof typeof import('electron'), unknown>>
}
