import { EventEmitter } from 'node:events'
import { type ElectronApi, emitCancellable, type Machine } from '../machine.ts'
import { DEFAULT_DISPLAY } from './system.ts'
import { WebContents } from './web-contents.ts'

export class WebContentsView implements ElectronApi<Electron.WebContentsView, 'webContents'> {
  readonly webContents: WebContents
  /** The color behind the page. */
  background = '#ffffff'
  #bounds = { x: 0, y: 0, width: 0, height: 0 }

  constructor(machine: Machine, options: Electron.WebContentsViewConstructorOptions = {}) {
    this.webContents = new WebContents(machine, options.webPreferences)
  }

  getBounds = () => ({ ...this.#bounds })
  setBackgroundColor(color: string) {
    this.background = color
  }

  setBounds(bounds: Electron.Rectangle) {
    this.#bounds = { ...bounds }
    this.webContents.resize(bounds)
  }
}

let lastId = 0

export class BrowserWindow
  extends EventEmitter
  implements ElectronApi<Electron.BrowserWindow, 'webContents' | 'contentView'>
{
  readonly id = ++lastId
  readonly webContents: WebContents
  readonly contentView = Object.assign(new EventEmitter(), {
    children: [] as WebContentsView[],
    addChildView: (view: WebContentsView) => void this.contentView.children.push(view),
    getBounds: () => ({ ...this.getBounds(), x: 0, y: 0 }),
  })
  /** What the system shows around the pages and on the taskbar button. */
  readonly decorations
  readonly #machine: Machine
  readonly #state = { visible: false, minimized: false, maximized: false, fullScreen: false, destroyed: false }
  #bounds: Electron.Rectangle

  constructor(machine: Machine, options: Electron.BrowserWindowConstructorOptions = {}) {
    super()
    const { x = 100, y = 60, width = 800, height = 600 } = options
    this.#machine = machine
    this.#bounds = { x, y, width, height }
    this.decorations = {
      title: options.title ?? '',
      background: options.backgroundColor,
      captionButtons: options.titleBarOverlay,
      menuBar: true,
      overlay: null as { icon: Electron.NativeImage; description: string } | null,
      flashing: false,
      progress: [] as number[],
    }
    this.webContents = new WebContents(machine, options.webPreferences)
    this.webContents.resize(this.#bounds)
    // Do not emit this event for a hidden window whose title bar is an overlay, because on Windows it may never fire.
    if (!options.titleBarOverlay) this.webContents.once('did-finish-load', () => this.emit('ready-to-show'))
    machine.windows.push(this)
    if (options.show !== false) this.show()
  }

  /** The window's state. As in Electron, using a destroyed window throws an error. */
  get #liveState() {
    if (this.#state.destroyed) throw new TypeError('Object has been destroyed')
    return this.#state
  }

  #resizePages() {
    this.webContents.resize(this.getBounds())
    this.contentView.emit('bounds-changed')
  }

  #changeState(changes: object, ...events: string[]) {
    const before = JSON.stringify(this.#liveState)
    if (JSON.stringify(Object.assign(this.#state, changes)) === before) return
    this.#resizePages()
    for (const event of events) this.emit(event)
  }

  #changeDecorations(changes: Partial<BrowserWindow['decorations']>) {
    if (this.#liveState) Object.assign(this.decorations, changes)
  }

  isDestroyed = () => this.#state.destroyed
  isVisible = () => this.#liveState.visible
  isMinimized = () => this.#liveState.minimized
  isMaximized = () => this.#liveState.maximized
  isFullScreen = () => this.#liveState.fullScreen
  isFocused = () => this.#liveState.visible && this.#machine.focused === this
  getTitle = () => this.decorations.title
  getNormalBounds = () => ({ ...this.#bounds })
  getContentBounds = () => this.getBounds()
  getContentSize = () => [this.getBounds().width, this.getBounds().height]
  loadURL = (url: string) => this.webContents.loadURL(url)
  maximize = () => this.#changeState({ maximized: true, visible: true }, 'maximize', 'resize')
  unmaximize = () => this.#changeState({ maximized: false }, 'unmaximize', 'resize')
  restore = () => this.#changeState({ minimized: false }, 'restore')
  setFullScreen = (fullScreen: boolean) => this.#changeState({ fullScreen }, 'resize')
  setMenuBarVisibility = (menuBar: boolean) => this.#changeDecorations({ menuBar })
  setBackgroundColor = (background: string) => this.#changeDecorations({ background })
  setTitleBarOverlay = (captionButtons: Electron.TitleBarOverlayOptions) => this.#changeDecorations({ captionButtons })
  flashFrame = (flashing: boolean) => this.#changeDecorations({ flashing })
  setProgressBar = (progress: number) => this.#changeDecorations({ progress: [...this.decorations.progress, progress] })
  setOverlayIcon = (icon: Electron.NativeImage | null, description: string) =>
    this.#changeDecorations({ overlay: icon && { icon, description } })

  getBounds() {
    const fills = this.#liveState.maximized || this.#liveState.fullScreen
    return { ...(fills ? (this.#machine.options.displays?.[0] ?? DEFAULT_DISPLAY) : this.#bounds) }
  }

  setBounds(bounds: Partial<Electron.Rectangle>) {
    Object.assign(this.#bounds, bounds)
    this.#resizePages()
    for (const event of ['move', 'resize']) this.emit(event)
  }

  showInactive = () => this.#changeState({ visible: true }, 'show')
  moveTop() {}

  show() {
    this.showInactive()
    this.focus()
  }

  minimize() {
    this.blur()
    this.#changeState({ minimized: true }, 'minimize')
  }

  focus() {
    if (this.isFocused() || !this.#liveState.visible || this.#liveState.minimized) return
    this.#machine.focused?.blur()
    this.#machine.focused = this
    this.#reportFocus(true)
  }

  blur() {
    if (!this.isFocused()) return
    this.#machine.focused = null
    this.#reportFocus(false)
  }

  #reportFocus(focused: boolean) {
    for (const { webContents } of [this, ...this.contentView.children]) webContents.showFocus(focused)
    this.emit(focused ? 'focus' : 'blur')
    this.#machine.appEvents.emit(focused ? 'browser-window-focus' : 'browser-window-blur', {}, this)
  }

  close() {
    if (this.#liveState && emitCancellable(this, 'close')) this.destroy()
  }

  destroy() {
    if (this.#state.destroyed) return
    const machine = this.#machine
    this.#state.destroyed = true
    machine.windows.splice(machine.windows.indexOf(this), 1)
    if (machine.focused === this) machine.focused = null
    this.webContents.close()
    this.emit('closed')
    if (machine.windows.length === 0 && !machine.quitting) machine.appEvents.emit('window-all-closed')
  }
}
