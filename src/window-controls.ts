import { BrowserWindow, type IpcMainInvokeEvent, ipcMain, Menu, type PopupOptions, type WebContents } from 'electron'
import { ACCESS_DENIED } from './policy.ts'
import { CHROME_PAGE } from './program-files.ts'
import { portalContents, stateOf } from './window.ts'
import { CHROME_HEIGHT } from './window-appearance.ts'
import { isWindowAction, trustedChromeSender, type WindowAction } from './window-policy.ts'

/** The actions of the side buttons of a mouse, by the command that Windows sends. */
const MOUSE_ACTIONS: Record<string, WindowAction> = { 'browser-backward': 'back', 'browser-forward': 'forward' }
/** The actions of physical keys. With Alt, the arrows of the number pad type characters, so they are not listed. */
const KEY_ACTIONS: Record<string, WindowAction> = { 'alt+ArrowLeft': 'back', 'alt+ArrowRight': 'forward', F10: 'menu' }

/**
 * The position of a menu that a key has opened: below the title bar. By default it would open at the pointer, which may
 * be anywhere.
 */
const MENU_BY_KEY: PopupOptions = { x: 0, y: CHROME_HEIGHT, sourceType: 'keyboard' }

/** Returns the window whose title bar sent the message. Throws if something else sent it. */
function controlsWindow(message: IpcMainInvokeEvent): BrowserWindow {
  if (!trustedChromeSender(message, CHROME_PAGE)) throw new Error(ACCESS_DENIED)
  const window = BrowserWindow.fromWebContents(message.sender)
  if (!window || window.isDestroyed()) throw new Error('La ventana ya está cerrada.')
  return window
}

function performWindowAction(action: WindowAction, window: BrowserWindow, menuOptions?: PopupOptions) {
  const page = portalContents(window)
  const history = page?.navigationHistory
  if (action === 'back' && history?.canGoBack()) history.goBack()
  if (action === 'forward' && history?.canGoForward()) history.goForward()
  if (action === 'reload') page?.reload()
  // The click has moved focus to the title bar, but the menu's editing commands apply to the focused page.
  page?.focus()
  if (action === 'menu') Menu.getApplicationMenu()?.popup({ window, ...menuOptions })
}

/** Adds mouse buttons and keys for the buttons of the title bar, which the keyboard cannot reach. */
export function installTitleBarKeys(window: BrowserWindow, page: WebContents) {
  window.on('app-command', (_event, command) => {
    const action = MOUSE_ACTIONS[command]
    if (action) performWindowAction(action, window)
  })
  page.on('before-input-event', (event, { type, code, alt, control, meta, shift }) => {
    const action = KEY_ACTIONS[alt ? `alt+${code}` : code]
    if (!action || type !== 'keyDown' || control || meta || shift) return
    event.preventDefault()
    performWindowAction(action, window, MENU_BY_KEY)
  })
}

/** Handles the requests of every window's title bar. */
export function installWindowControls() {
  ipcMain.handle('window:state', (message) => stateOf(controlsWindow(message)))
  ipcMain.handle('window:action', (message, action: unknown) => {
    const window = controlsWindow(message)
    if (!isWindowAction(action)) throw new Error('Acción no permitida.')
    performWindowAction(action, window)
  })
}
