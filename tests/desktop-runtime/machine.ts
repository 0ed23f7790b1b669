import { EventEmitter } from 'node:events'
import { type Browser, chromium } from 'playwright'
import { chromiumLaunchOptions } from '#scripts/chromium.ts'
import { createDialogQueue } from './electron/dialog.ts'
import type { Menu, MenuEntry } from './electron/menu.ts'
import type { Session } from './electron/session.ts'
import type { Notification } from './electron/system.ts'
import type { WebContents } from './electron/web-contents.ts'
import type { BrowserWindow } from './electron/window.ts'

/** The members of Electron's type `Real` that a replacement can have. The compiler checks each signature. */
export type ElectronApi<Real, Own extends keyof Real = never> = Partial<Omit<Real, keyof EventEmitter | Own>>

export type MachineOptions = {
  /** The program's main bundle, an ES module. */
  main: string
  /** The folder for application data and downloads. Pass the same folder again to start as the same user. */
  home: string
  packaged?: boolean
  version?: string
  /** The usable areas of the displays, the main display first. */
  displays?: Electron.Rectangle[]
  /** Functions that respond for hosts outside this computer, by origin. No other host can be reached. */
  sites?: Record<string, (request: Request) => Response | Promise<Response>>
}

/** Returns an empty record of what the program sends to the operating system. */
function createSystemLog() {
  return {
    openedAddresses: [] as string[],
    openedPaths: [] as string[],
    shownInFolder: [] as string[],
    notifications: [] as Notification[],
    jumpList: [] as Electron.Task[],
    loginItem: { openAtLogin: false, args: [] as string[] },
    appUserModelId: '',
    clipboard: '',
    /** The menu that was last opened in a window. */
    openMenu: [] as MenuEntry[],
    /** If a test sets this, the system fails to open addresses and files. */
    failsToOpen: false,
  }
}

/** Creates the state that all parts of the replacement share while the program runs. */
export function createMachine(options: MachineOptions) {
  let browser: Promise<Browser> | undefined
  return {
    options,
    system: createSystemLog(),
    dialogQueue: createDialogQueue(),
    /** The events of Electron's `app`. */
    appEvents: new EventEmitter(),
    ipc: {
      events: new EventEmitter(),
      handlers: new Map<string, Parameters<Electron.IpcMain['handle']>[1]>(),
    },
    paths: new Map<string, string>(),
    /** The program's own scheme. Chromium sees `scheme://host` as `https://host`. */
    scheme: '',
    sessions: new Map<string, Session>(),
    windows: [] as BrowserWindow[],
    contents: [] as WebContents[],
    focused: null as BrowserWindow | null,
    menu: null as Menu | null,
    pageErrors: [] as Error[],
    quitting: false,
    ended: false,
    browser() {
      const { args, ...launch } = chromiumLaunchOptions()
      // In Electron, a page that was loaded from a file can use module scripts beside it.
      browser ??= chromium.launch({
        ...launch,
        args: [...args, '--allow-file-access-from-files'],
      })
      return browser
    },
    closeBrowser: async () => (await browser)?.close(),
  }
}

export type Machine = ReturnType<typeof createMachine>

/** Emits an event that listeners can cancel, and returns false if one did. */
export function emitCancellable(emitter: EventEmitter, name: string, details: object = {}, ...rest: unknown[]) {
  const event = {
    ...details,
    defaultPrevented: false,
    preventDefault() {
      event.defaultPrevented = true
    },
  }
  emitter.emit(name, event, ...rest)
  return !event.defaultPrevented
}
