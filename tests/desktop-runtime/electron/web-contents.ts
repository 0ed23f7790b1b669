import { EventEmitter } from 'node:events'
import { pathToFileURL } from 'node:url'
import type { ElectronApi, Machine } from '../machine.ts'
import { openPage } from '../pages/open-page.ts'
import { nativeImage } from './native-image.ts'
import { type Session, sessionFor } from './session.ts'

type OpenedPage = Awaited<ReturnType<typeof openPage>>
type WindowOpenHandler = Parameters<Electron.WebContents['setWindowOpenHandler']>[0]

/** Electron uses other names than the web for these keys. */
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
  implements ElectronApi<Electron.WebContents, 'session' | 'mainFrame' | 'navigationHistory' | 'capturePage'>
{
  readonly id = ++lastId
  readonly session: Session
  readonly opened: Promise<OpenedPage>
  readonly mainFrame = { url: '', parent: null } satisfies ElectronApi<Electron.WebFrameMain>
  /** Updated by Chromium's events, because Electron's getters are synchronous. */
  readonly shown = { title: '', loading: false, canGoBack: false, canGoForward: false }
  readonly navigationHistory = {
    canGoBack: () => this.shown.canGoBack,
    canGoForward: () => this.shown.canGoForward,
    goBack: () => this.#command(({ navigation }) => navigation.step(-1)),
    goForward: () => this.#command(({ navigation }) => navigation.step(1)),
  } satisfies ElectronApi<Electron.NavigationHistory>
  windowOpenHandler: WindowOpenHandler | undefined
  #destroyed = false
  #zoomLevel = 0
  #commands: Promise<unknown> = Promise.resolve()

  constructor(machine: Machine, preferences: Electron.WebPreferences = {}) {
    super()
    this.session = (preferences.session as unknown as Session) ?? sessionFor(machine, preferences.partition ?? '')
    this.opened = openPage(machine, this, preferences.preload)
    this.#command(() => {})
    machine.contents.push(this)
  }

  /** Runs after the page has opened and all earlier commands have finished. */
  #request<Result>(work: (opened: OpenedPage) => Result | Promise<Result>) {
    if (this.#destroyed) throw new TypeError('Object has been destroyed')
    const result = this.#commands.then(() => this.opened).then(work)
    this.#commands = result.catch(() => {})
    return result
  }

  /** For calls without a result. As in Electron, nothing happens if the page has been closed. */
  #command(work: (opened: OpenedPage) => unknown) {
    void this.#request(work)
  }

  /** For work that may take long and must not delay later commands. */
  #begin<Result>(work: (opened: OpenedPage) => Promise<Result>) {
    return this.#request((opened) => opened).then(work)
  }

  isDestroyed = () => this.#destroyed
  isCrashed = () => false
  isLoading = () => this.shown.loading
  getURL = () => this.mainFrame.url
  getTitle = () => this.shown.title
  getZoomLevel = () => this.#zoomLevel
  focus() {}
  setWebRTCIPHandlingPolicy() {}
  loadFile = (path: string) => this.loadURL(pathToFileURL(path).href)
  reload = () => this.#command(({ navigation }) => navigation.reload())
  stop = () => this.#command(({ cdp }) => cdp.send('Page.stopLoading'))
  send = (channel: string, ...args: unknown[]) => this.#command(({ bridge }) => bridge?.send(channel, args))
  insertText = (text: string) => this.#request(({ page }) => page.keyboard.insertText(text))
  executeJavaScript = (code: string) => this.#begin(({ evaluate }) => evaluate(code))
  capturePage = () => this.#begin(async ({ page }) => nativeImage.createFromBuffer(await page.screenshot()))

  executeJavaScriptInIsolatedWorld(worldId: number, scripts: Electron.WebSource[]) {
    return this.#begin(({ evaluate }) => evaluate(scripts.map(({ code }) => code).join(';\n'), `world ${worldId}`))
  }

  loadURL(url: string) {
    this.shown.loading = true
    const loaded = this.#begin(({ navigation }) => navigation.load(url))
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

  /** As in Electron, `keyDown` types no character: that takes an event of type `char`. */
  sendInputEvent(event: Parameters<Electron.WebContents['sendInputEvent']>[0]) {
    if (!('keyCode' in event)) throw new Error('The stand-in sends only key events.')
    if (event.keyCode.startsWith('Arrow')) throw new Error(`Electron knows no key "${event.keyCode}".`)
    const key = WEB_KEYS[event.keyCode] ?? event.keyCode
    this.#command(({ page, cdp }) => {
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
      this.#command(({ page }) => page.once('close', () => this.close()).close({ runBeforeUnload: true }))
      return
    }
    this.#destroyed = true
    this.opened.then(({ page }) => page.close()).catch(() => {})
    this.emit('destroyed')
    // Chromium still reports events of a closing page, which the program must not receive.
    this.removeAllListeners()
  }

  resize({ width, height }: Electron.Size) {
    if (!this.#destroyed) this.#command(({ page }) => page.setViewportSize({ width, height }))
  }

  showFocus(focused: boolean) {
    // Every headless page believes that it has focus, so the page gets the state of its window.
    const tell = `document.hasFocus = () => ${focused}; dispatchEvent(new Event('${focused ? 'focus' : 'blur'}'))`
    if (!this.#destroyed) this.#command(({ evaluate }) => evaluate(tell))
  }

  /** Resolves when the page has carried out every command so far. */
  settled = () => this.#commands.then(() => this.opened)
}
