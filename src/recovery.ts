import type { BrowserWindow, WebContents } from 'electron'

/** Chromium's error code for a load that was replaced by another navigation or by a download. */
const LOAD_ABORTED = -3
const MAX_SILENT_RELOADS = 3
const CRASH_PERIOD_MS = 60_000

/** Returns a function to call after each crash. It returns whether the page may be reloaded without asking the user. */
export function createCrashCounter() {
  let crashes: number[] = []
  return () => {
    crashes = [...crashes.filter((crashedAt) => Date.now() - crashedAt < CRASH_PERIOD_MS), Date.now()]
    return crashes.length <= MAX_SILENT_RELOADS
  }
}

type Options = {
  confirmRetry(window: BrowserWindow): Promise<boolean>
  loadStartPage(window: BrowserWindow): void
}

/** Handles failed loads and crashed pages. Only one dialog is open at a time, for all windows together. */
export function createPageRecovery({ confirmRetry, loadStartPage }: Options) {
  let showingFailure = false

  // Wait until the event handler has returned. Loading a page while Electron still removes the crashed one would crash
  // the program.
  const loadSoon = (window: BrowserWindow) => setImmediate(() => loadStartPage(window))

  async function offerRetry(window: BrowserWindow) {
    if (showingFailure || window.isDestroyed()) return
    showingFailure = true
    try {
      window.show()
      if (await confirmRetry(window)) loadSoon(window)
      else if (!window.isDestroyed()) window.close()
    } finally {
      showingFailure = false
    }
  }

  return {
    watch(window: BrowserWindow, page: WebContents) {
      const mayReload = createCrashCounter()
      page.on('did-fail-load', (_event, code, _description, _url, isMainFrame) => {
        if (isMainFrame && code !== LOAD_ABORTED) void offerRetry(window)
      })
      page.on('render-process-gone', () => {
        if (mayReload()) loadSoon(window)
        else void offerRetry(window)
      })
    },
  }
}
