import { EventEmitter } from 'node:events'
import type { ElectronApi, Machine } from '../machine.ts'
import { openPage } from '../pages/open-page.ts'
import { nativeImage } from './native-image.ts'
import { getOrCreateSession, type Session } from './session.ts'

type OpenedPage = Awaited<ReturnType<typeof openPage>>
type WindowOpenHandler = Parameters<Electron.WebContents['setWindowOpenHandler']>[0]

/** The web's names of keys that have another name in Electron. */
const WEB_KEYS: Record<string, string> = {
  Up: 'ArrowUp',
  Down: 'ArrowDown',
  Left: 'ArrowLeft',
  Right: 'ArrowRight',
  Return: 'Enter',
  Esc: 'Escape',
}

let lastId = 0

export class WebContents
  extends EventEmitter
  implements
    ElectronApi<Electron.WebContents, 'session' | 'mainFrame' | 'navigationHistory' | 'capturePage' | 'debugger'>
{
  readonly id = ++lastId
  readonly session: Session
  readonly opened: Promise<OpenedPage>
  readonly mainFrame = {
    url: '',
    parent: null,
    executeJavaScript: (code: string): Promise<unknown> => this.executeJavaScript(code),
    get framesInSubtree() {
      return [this as unknown as Electron.WebFrameMain]
    },
  } satisfies ElectronApi<Electron.WebFrameMain>
  /** Chromium's events update this state, because Electron's getters must return it synchronously. */
  readonly pageState = { title: '', loading: false, canGoBack: false, canGoForward: false, closing: false }
  readonly navigationHistory = {
    canGoBack: () => this.pageState.canGoBack,
    canGoForward: () => this.pageState.canGoForward,
    goBack: () => this.#queueCommand(({ navigation }) => navigation.goBy(-1)),
    goForward: () => this.#queueCommand(({ navigation }) => navigation.goBy(1)),
  } satisfies ElectronApi<Electron.NavigationHistory>
  // Every headless page already behaves as if it had the focus.
  readonly debugger = Object.assign(new EventEmitter(), {
    attach() {},
    async sendCommand() {},
  }) satisfies ElectronApi<Electron.Debugger>
  windowOpenHandler: WindowOpenHandler | undefined
  #destroyed = false
  #zoomLevel = 0
  #lastCommand: Promise<unknown> = Promise.resolve()

  constructor(machine: Machine, preferences: Electron.WebPreferences = {}) {
    super()
    this.session =
      (preferences.session as unknown as Session) ?? getOrCreateSession(machine, preferences.partition ?? '')
    this.opened = openPage(machine, this, preferences.preload)
    this.#queueCommand(() => {})
    machine.contents.push(this)
  }

  /** Runs `work` after the page has opened and all earlier commands have finished. */
  #runInOrder<Result>(work: (opened: OpenedPage) => Result | Promise<Result>) {
    if (this.#destroyed) throw new TypeError('Object has been destroyed')
    const result = this.#lastCommand.then(() => this.opened).then(work)
    this.#lastCommand = result.catch(() => {})
    return result
  }

  /** Does the same as `#runInOrder`, for calls that return nothing. */
  #queueCommand(work: (opened: OpenedPage) => unknown) {
    void this.#runInOrder(work)
  }

  /** Starts `work` after all earlier commands have finished. Later commands do not wait for `work`. */
  #startWork<Result>(work: (opened: OpenedPage) => Promise<Result>) {
    return this.#runInOrder((opened) => opened).then(work)
  }

  isDestroyed = () => this.#destroyed
  isCrashed = () => false
  isLoading = () => this.pageState.loading
  getURL = () => this.mainFrame.url
  getTitle = () => this.pageState.title
  getZoomLevel = () => this.#zoomLevel
  focus() {}
  setWebRTCIPHandlingPolicy() {}
  reload = () => this.#queueCommand(({ navigation }) => navigation.reload())
  stop = () => this.#queueCommand(({ cdp }) => cdp.send('Page.stopLoading'))
  send = (channel: string, ...args: unknown[]) => this.#queueCommand(({ bridge }) => bridge?.send(channel, args))
  insertText = (text: string) => this.#runInOrder(({ page }) => page.keyboard.insertText(text))
  executeJavaScript = (code: string) => this.#startWork(({ evaluate }) => evaluate(code))
  capturePage = () => this.#startWork(async ({ page }) => nativeImage.createFromBuffer(await page.screenshot()))

  executeJavaScriptInIsolatedWorld(worldId: number, scripts: Electron.WebSource[]) {
    return this.#startWork(({ evaluate }) => evaluate(scripts.map(({ code }) => code).join(';\n'), `world ${worldId}`))
  }

  loadURL(url: string) {
    this.pageState.loading = true
    const loaded = this.#startWork(({ navigation }) => navigation.load(url))
    // As in Electron, a failed load that the program does not await must not crash the program.
    loaded.catch(() => {})
    return loaded
  }

  setZoomLevel(level: number) {
    this.#zoomLevel = level
  }

  setWindowOpenHandler(handler: WindowOpenHandler) {
    this.windowOpenHandler = handler
  }

  /** Simulates a key. As in Electron, `keyDown` types no character: only an event of type `char` does. */
  sendInputEvent(event: Parameters<Electron.WebContents['sendInputEvent']>[0]) {
    if (!('keyCode' in event)) throw new Error('The stand-in sends only key events.')
    if (event.keyCode.startsWith('Arrow')) throw new Error(`Electron knows no key "${event.keyCode}".`)
    const key = WEB_KEYS[event.keyCode] ?? event.keyCode
    this.#queueCommand(({ page, cdp }) => {
      const enter = { key: 'Enter', code: 'Enter', windowsVirtualKeyCode: 13 }
      if (event.type === 'keyUp') return page.keyboard.up(key)
      if (event.type === 'char') {
        return cdp.send('Input.dispatchKeyEvent', { type: 'char', text: key === 'Enter' ? '\r' : key })
      }
      if (key === 'Enter') return cdp.send('Input.dispatchKeyEvent', { type: 'rawKeyDown', ...enter })
      return page.keyboard.down(key)
    })
  }

  close({ waitForBeforeUnload }: Partial<Electron.CloseOpts> = {}) {
    if (this.#destroyed) return
    if (waitForBeforeUnload) {
      this.pageState.closing = true
      this.#queueCommand(({ page }) => page.once('close', () => this.close()).close({ runBeforeUnload: true }))
      return
    }
    this.#destroyed = true
    this.opened.then(({ page }) => page.close()).catch(() => {})
    this.emit('destroyed')
    // Chromium still reports events of a closing page, which the program must not receive.
    this.removeAllListeners()
  }

  resize({ width, height }: Electron.Size) {
    if (!this.#destroyed) this.#queueCommand(({ page }) => page.setViewportSize({ width, height }))
  }

  showFocus(focused: boolean) {
    // Every headless page reports that it has focus. Make it report the focus of its window instead.
    const script = `document.hasFocus = () => ${focused}; dispatchEvent(new Event('${focused ? 'focus' : 'blur'}'))`
    if (!this.#destroyed) this.#queueCommand(({ evaluate }) => evaluate(script))
  }

  /** Resolves when the page has carried out every command so far. */
  settled = () => this.#lastCommand.then(() => this.opened)
}
