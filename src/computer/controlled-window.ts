import { randomUUID } from 'node:crypto'
import { BrowserWindow, screen, session } from 'electron'
import { createFrame, isFocusOn } from '../window.ts'
import type { Frame } from './controlled-browser.ts'
import { approvedUrl, getGrantedHost } from './hosts.ts'
import { watchShownPasswords } from './page-scripts.ts'
import { type Network, startPinnedProxy } from './pinned-proxy.ts'

/** Matches a field in which the user is typing a text, or is about to type a password. */
const TYPED_TEXT = '[type=password], :is(input, textarea):not(:placeholder-shown), [contenteditable]'

/** When a site's dialog closes, the system gives the focus to the site's window within this time. */
const FOCUS_AFTER_DIALOG_MS = 500

/**
 * When a dialog of the site closes, such as an alert, gives the focus back to the window in which the user was working.
 * Otherwise the site would receive the rest of what the user is writing in the program. Does nothing if the user has moved
 * the mouse to the dialog: a double click on "OK" would also hit the program below it, where it could allow a payment.
 */
function returnFocusAfterDialogs({ window, page }: Frame) {
  let previousWindow: BrowserWindow | null = null
  let previousMouse = screen.getCursorScreenPoint()
  let isOpen = false
  let closedAt = 0
  const hasJustClosed = () => !isOpen && Date.now() - closedAt < FOCUS_AFTER_DIALOG_MS
  function returnFocus() {
    if (!hasJustClosed() || !window.isFocused() || previousWindow?.isDestroyed()) return
    // On a slow computer, the site's window may get the focus more than once.
    closedAt = Date.now()
    previousWindow?.focus()
  }
  window.on('focus', returnFocus)
  page.debugger.on('message', (_event, method) => {
    if (method === 'Page.javascriptDialogOpening') {
      // A site can open several dialogs in a row.
      if (!hasJustClosed()) {
        previousWindow = BrowserWindow.getFocusedWindow()
        previousMouse = screen.getCursorScreenPoint()
      }
      isOpen = true
    } else if (method === 'Page.javascriptDialogClosed') {
      isOpen = false
      closedAt = Date.now()
      const { x, y } = screen.getCursorScreenPoint()
      if (x !== previousMouse.x || y !== previousMouse.y) previousWindow = null
      returnFocus()
    }
  })
  page.debugger.sendCommand('Page.enable').catch(() => {})
}

/**
 * Opens the assistant's window. It has no bridge, and its session reaches only the granted sites and is never stored.
 */
export async function openControlledWindow(granted: readonly string[], network: Network) {
  const partition = `computer-${randomUUID()}`
  const ownSession = session.fromPartition(partition)
  ownSession.setPermissionCheckHandler(() => false)
  ownSession.setPermissionRequestHandler((_page, _permission, callback) => callback(false))
  ownSession.on('will-download', (event) => event.preventDefault())
  ownSession.webRequest.onBeforeRequest(async ({ url }, callback) => {
    callback({ cancel: !/^(blob|data):/.test(url) && !(await approvedUrl(url, granted, network.resolve)) })
  })
  const proxy = await startPinnedProxy(granted, network)
  // Without `<-loopback>` the browser would bypass the proxy for this computer's own addresses.
  await ownSession.setProxy({ proxyRules: `127.0.0.1:${proxy.port}`, proxyBypassRules: '<-loopback>' })

  const isTyping = await isFocusOn(TYPED_TEXT)
  const frame = createFrame({ partition, controlled: true })
  const { window, page } = frame
  // Make each page behave as if it had the focus, which many forms need. Chromium passes this setting on to the next page,
  // but it has no effect there until it is turned off and on again.
  page.debugger.attach()
  page.on('did-navigate', () => {
    for (const enabled of [false, true])
      page.debugger.sendCommand('Emulation.setFocusEmulationEnabled', { enabled }).catch(() => {})
  })
  page.on('did-frame-navigate', () => {
    for (const frame of page.mainFrame.framesInSubtree) {
      frame.executeJavaScript(`(${watchShownPasswords})()`).catch(() => {})
    }
  })
  returnFocusAfterDialogs(frame)
  page.setWebRTCIPHandlingPolicy('disable_non_proxied_udp')
  page.setWindowOpenHandler(() => ({ action: 'deny' }))
  page.on('will-attach-webview', (event) => event.preventDefault())
  // Check only the host here. To wait for the check of the IP addresses, the navigation would have to be stopped, which
  // would lose the data of a form. `onBeforeRequest` does that check.
  page.on('will-navigate', (event) => {
    if (!getGrantedHost(event.url, granted)) event.preventDefault()
  })
  // Electron shows no dialog here, so a page with unsaved changes would block the assistant forever.
  page.on('will-prevent-unload', (event) => event.preventDefault())
  page.on('render-process-gone', () => setImmediate(() => window.isDestroyed() || window.destroy()))
  window.once('closed', () => {
    proxy.close()
    // Electron keeps a session until the program ends.
    ownSession.clearStorageData().catch(() => {})
  })
  if (isTyping) {
    // The site must neither receive nor cover the rest of the text. Only the taskbar shows that it is there.
    const activeWindow = BrowserWindow.getFocusedWindow()
    window.showInactive()
    activeWindow?.moveTop()
    window.flashFrame(true)
  } else window.show()
  return frame
}
