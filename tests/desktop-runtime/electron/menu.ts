import type { ElectronApi, Machine } from '../machine.ts'
import type { BrowserWindow } from './window.ts'

export type MenuEntry = Electron.MenuItemConstructorOptions

const flattenMenuEntries = (entries: MenuEntry[]): MenuEntry[] =>
  entries.flatMap((entry) => [entry, ...(Array.isArray(entry.submenu) ? flattenMenuEntries(entry.submenu) : [])])

export class Menu implements ElectronApi<Electron.Menu> {
  /** The entries of the menu and all its submenus. */
  readonly entries: MenuEntry[]
  /** The windows in which the menu was opened. */
  readonly poppedOver: unknown[] = []

  readonly #machine: Machine

  constructor(machine: Machine, template: MenuEntry[]) {
    this.#machine = machine
    this.entries = flattenMenuEntries(template)
  }

  popup(options?: Electron.PopupOptions) {
    this.poppedOver.push(options?.window)
    this.#machine.system.openMenu = this.entries
  }
}

export function createMenuClass(machine: Machine) {
  return {
    buildFromTemplate: (template: MenuEntry[]) => new Menu(machine, template),
    getApplicationMenu: () => machine.menu,
    setApplicationMenu(menu: Menu | null) {
      machine.menu = menu
    },
  } satisfies Partial<Record<keyof typeof Electron.Menu, unknown>>
}

export function clickMenuEntry(entry: MenuEntry, window: BrowserWindow | null, quit: () => void) {
  if (entry.enabled === false) throw new Error(`The menu entry "${entry.label}" is disabled.`)
  if (entry.type === 'checkbox') entry.checked = !entry.checked
  if (entry.role === 'quit') quit()
  else if (entry.role === 'togglefullscreen') window?.setFullScreen(!window.isFullScreen())
  else entry.click?.(entry as unknown as Electron.MenuItem, (window ?? undefined) as unknown as Electron.BaseWindow, {})
}
