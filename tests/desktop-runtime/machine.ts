import { EventEmitter } from 'node:events'
import { type Browser, chromium } from 'playwright'
import { chromiumLaunchOptions } from '#scripts/chromium.ts'
import { createQuestions } from './electron/dialog.ts'
import type { Menu, MenuEntry } from './electron/menu.ts'
import type { Session } from './electron/session.ts'
import type { Notification } from './electron/system.ts'
import type { WebContents } from './electron/web-contents.ts'
import type { BrowserWindow } from './electron/window.ts'

/** The calls of `Real` that a stand-in may offer; the compiler holds each one to Electron's own signature. */
export type ElectronApi<Real, Own extends keyof Real = never> = Partial<Omit<Real, keyof EventEmitter | Own>>

export type MachineOptions = {
  /** The main bundle, an ES module. */
  main: string
  /** Holds the application data and the downloads. Give the same one again to start as the same user. */
  home: string
  packaged?: boolean
  version?: string
  /** The work areas of the displays, the primary one first. */
  displays?: Electron.Rectangle[]
  /** What answers for hosts outside this machine, by origin. All others cannot be reached. */
  sites?: Record<string, (request: Request) => Response | Promise<Response>>
}

/** Everything that the program handed to the operating system. */
function emptySystem() {
  return {
    openedAddresses: [] as string[],
    openedPaths: [] as string[],
    shownInFolder: [] as string[],
    notifications: [] as Notification[],
    jumpList: [] as Electron.Task[],
    loginItem: { openAtLogin: false, args: [] as string[] },
    appUserModelId: '',
    clipboard: '',
    /** The menu that was last opened over a window. */
    openMenu: [] as MenuEntry[],
    /** A test sets it to make the system refuse to open addresses and files. */
    refusesToOpen: false,
  }
}

/** The state that the parts of the stand-in share during one run of the program. */
export function createMachine(options: MachineOptions) {
  let browser: Promise<Browser> | undefined
  return {
    options,
    system: emptySystem(),
    questions: createQuestions(),
    /** What `app` emits; the other parts raise their program-wide events on it. */
    appEvents: new EventEmitter(),
    ipc: {
      events: new EventEmitter(),
      handlers: new Map<string, Parameters<Electron.IpcMain['handle']>[1]>(),
    },
    paths: new Map<string, string>(),
    /** The privileged scheme. Chromium sees `scheme://host` as `https://host`. */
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
      // Electron lets a page loaded from a file use module scripts that lie beside it.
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

/** Emits an event that listeners may cancel, and tells whether it may go ahead. */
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
