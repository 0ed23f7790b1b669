import { EventEmitter } from 'node:events'
import { existsSync } from 'node:fs'
import type { ElectronApi, Machine } from '../machine.ts'

export const DEFAULT_DISPLAY = { x: 0, y: 0, width: 1920, height: 1040 }

export function createShell({ system }: Machine) {
  return {
    async openExternal(url) {
      if (system.failsToOpen) throw new Error('Failed to open')
      system.openedAddresses.push(url)
    },
    async openPath(path) {
      if (system.failsToOpen || !existsSync(path)) return 'Failed to open path'
      system.openedPaths.push(path)
      return ''
    },
    showItemInFolder: (path) => void system.shownInFolder.push(path),
  } satisfies ElectronApi<Electron.Shell>
}

export function createScreen({ options }: Machine) {
  const displays = (options.displays ?? [DEFAULT_DISPLAY]).map(
    (workArea, id) => ({ id, workArea, bounds: workArea }) as Electron.Display,
  )
  return {
    getAllDisplays: () => displays,
    getPrimaryDisplay: () => displays[0] as Electron.Display,
    getCursorScreenPoint: () => ({ x: 0, y: 0 }),
  } satisfies ElectronApi<Electron.Screen>
}

export class Notification extends EventEmitter implements ElectronApi<Electron.Notification> {
  readonly title: string
  readonly body: string
  readonly #machine: Machine

  constructor(machine: Machine, { title = '', body = '' }: Electron.NotificationConstructorOptions = {}) {
    super()
    this.#machine = machine
    this.title = title
    this.body = body
  }

  show() {
    this.#machine.system.notifications.push(this)
  }
}
