import { BrowserWindow, dialog, type Event, shell, type WebContents } from 'electron'
import { confirmDiscardChanges, confirmOpenLink, confirmRetry, showWindowLimitReached } from './message-boxes.ts'
import { chooseNavigationDestination, chooseNewWindowDestination, type Destination } from './navigation.ts'
import {
  isApiPath,
  NO_BROWSER,
  type Origins,
  PORTAL_URL,
  PRODUCT_NAME,
  recordLoadedPage,
  showsPortal,
} from './policy.ts'
import { createPageRecovery } from './recovery.ts'
import { closeOnServerError } from './server-error-page.ts'
import { createFrame, type FrameOptions, isFocusOn, portalContents } from './window.ts'
import { installTitleBarKeys } from './window-controls.ts'
import { zoom } from './zoom.ts'

/** How many windows may be open. A page could open them in a loop, but a user may open every payslip of a month. */
const MAX_WINDOWS = 25
const DOUBLE_CLICK_MS = 500

type Hooks = {
  onCreated(window: BrowserWindow, page: WebContents): void
  /** Called if the user keeps unsaved changes instead of closing the window. */
  onCloseCancelled(): void
}
type WindowOptions = Pick<FrameOptions, 'bounds' | 'maximized'> & { startMinimized?: boolean }

export function loadPortal(window: BrowserWindow | undefined, url = PORTAL_URL) {
  // Ignore the error here, because `recovery.ts` handles failed loads.
  portalContents(window)
    ?.loadURL(url)
    .catch(() => {})
}

async function openExternal(url: string) {
  if (await confirmOpenLink(url))
    await shell.openExternal(url).catch(() => dialog.showErrorBox(PRODUCT_NAME, NO_BROWSER))
}

function openDestination(destination: Destination, openInProgram: (url: string) => void) {
  if (destination.openIn === 'program') openInProgram(destination.url)
  if (destination.openIn === 'browser') void openExternal(destination.url)
}

/** Asks the user before unsaved changes are lost by a reload or a closed window. Electron does not ask by default. */
function guardUnsavedChanges(window: BrowserWindow, page: WebContents, onCloseCancelled: () => void) {
  let askedAt: number | undefined
  window.on('close', (event) => {
    if (page.isDestroyed() || page.isCrashed()) return
    // If the page hangs, the second click on the close button closes the window, unless it was a double click.
    if (askedAt !== undefined && Date.now() - askedAt > DOUBLE_CLICK_MS) return
    event.preventDefault()
    if (askedAt !== undefined) return
    askedAt = Date.now()
    // When the page has closed, `createFrame` closes its window.
    page.close({ waitForBeforeUnload: true })
  })
  page.on('will-prevent-unload', (event) => {
    // This dialog blocks the whole program, so only the portal may open it. Other pages are closed without asking.
    if (!showsPortal(page, page.getURL()) || confirmDiscardChanges(window)) return event.preventDefault()
    askedAt = undefined
    onCloseCancelled()
  })
}

/** Returns a function that opens a window with the portal and keeps other sites out of it. */
export function createWindowOpener(origins: Origins, { onCreated, onCloseCancelled }: Hooks) {
  const recovery = createPageRecovery({ confirmRetry, loadStartPage: loadPortal })
  let openWindows = 0

  function openNewWindow(url: string) {
    if (openWindows >= MAX_WINDOWS) return void showWindowLimitReached()
    const window = createWindow(url)
    const page = portalContents(window)
    if (page && isApiPath(new URL(url).pathname)) closeOnServerError(window, page)
  }

  /**
   * Opens an address for which a page wants a new window, but not while the user is filling in a field, or is in another
   * window, where a field can be out of reach of `isFocusOn`. A page can do this without a click, and the new window or
   * dialog would receive the next keys. After a click, the page's window is active, and no field has the focus.
   */
  async function openFromPage(window: BrowserWindow, url: string) {
    const activeWindow = BrowserWindow.getFocusedWindow() ?? window
    if (activeWindow !== window || (await isFocusOn('input, textarea, [contenteditable]'))) return
    openDestination(chooseNewWindowDestination(url, origins), openNewWindow)
  }

  function restrictNavigation(window: BrowserWindow, page: WebContents) {
    function redirectNavigation(event: Event<{ url: string; isMainFrame: boolean }>) {
      if (!event.isMainFrame) return
      const destination = chooseNavigationDestination(event.url, origins)
      if (destination.openIn === 'program' && destination.url === event.url) return
      event.preventDefault()
      openDestination(destination, (url) => setImmediate(() => loadPortal(window, url)))
    }
    page.on('will-navigate', redirectNavigation).on('will-redirect', redirectNavigation)
    page.on('did-navigate', (_event, url) => recordLoadedPage(page, url))
    page.on('will-attach-webview', (event) => event.preventDefault())
    page.setWindowOpenHandler(({ url }) => {
      void openFromPage(window, url)
      return { action: 'deny' }
    })
    page.on('zoom-changed', (_event, direction) => zoom(page, direction === 'in' ? 1 : -1))
    window.on('page-title-updated', (event) => event.preventDefault())
  }

  function createWindow(url = PORTAL_URL, { bounds, maximized, startMinimized }: WindowOptions = {}): BrowserWindow {
    // `maximize` also shows the window. If the program starts minimized, wait until the user restores the window.
    const { window, page } = createFrame({ bounds, maximized: maximized && !startMinimized })
    if (maximized && startMinimized) window.once('restore', () => window.maximize())
    // `ready-to-show` may never fire on Windows for a hidden window whose title bar is an overlay.
    window.webContents.once('did-finish-load', () => (startMinimized ? window.minimize() : window.show()))
    openWindows += 1
    window.once('closed', () => {
      openWindows -= 1
    })
    restrictNavigation(window, page)
    guardUnsavedChanges(window, page, onCloseCancelled)
    installTitleBarKeys(window, page)
    recovery.watch(window, page)
    onCreated(window, page)
    loadPortal(window, url)
    return window
  }

  return createWindow
}
