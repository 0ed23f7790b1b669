import { once } from 'node:events'
import { setTimeout as pause } from 'node:timers/promises'
import type { BrowserWindow, WebContents } from 'electron'
import { asRecord } from '#base/values.ts'
import type { PageAction } from '../computer-contract.ts'
import { actOnPage, showWithoutFocus } from './page-actions.ts'

/** Chromium's error code for a load that was replaced by another navigation. */
const LOAD_ABORTED = -3
/** After this time, the assistant uses a page that is still loading, since some pages never stop. */
const MAX_LOADING_MS = 10_000
/** How long the assistant waits after the user's last key or click. */
const USER_PAUSE_MS = 1500

export type Frame = { window: BrowserWindow; page: WebContents }
export type ControlledBrowser = ReturnType<typeof createControlledBrowser>

/**
 * Settles like `work`, but rejects if the window closes first. In that case Electron never settles `work`, so the task
 * would never end.
 */
function rejectIfClosed<Result>(window: BrowserWindow, work: Promise<Result>) {
  return new Promise<Result>((resolve, reject) => {
    const fail = () => reject(new Error('Se cerró el navegador.'))
    window.once('closed', fail)
    void work.then(resolve, reject).then(() => window.off('closed', fail))
  })
}

/**
 * Waits until the page has stopped loading, at most `MAX_LOADING_MS`. Returns false if the load failed. An aborted load
 * does not count as failed, because another load has replaced it.
 */
async function waitForLoad(page: WebContents, stop: AbortSignal) {
  let hasFailed = false
  const recordFailure = (_event: unknown, code: number, _reason: string, _url: string, isMainFrame: boolean) => {
    hasFailed ||= isMainFrame && code !== LOAD_ABORTED
  }
  page.on('did-fail-load', recordFailure)
  const limit = AbortSignal.any([stop, AbortSignal.timeout(MAX_LOADING_MS)])
  try {
    while (page.isLoading()) await once(page, 'did-stop-loading', { signal: limit })
  } catch {
    stop.throwIfAborted()
  } finally {
    page.off('did-fail-load', recordFailure)
  }
  return !hasFailed
}

async function loadPage(page: WebContents, url: string, stop: AbortSignal) {
  // Many start pages redirect by script. Electron then reports that the first load was aborted, or that it has
  // finished, while the second page is still loading.
  const loaded = page.loadURL(url).catch((error) => {
    if (asRecord(error).code !== 'ERR_ABORTED') throw error
  })
  // `loadURL` also waits for pictures, of which one may never arrive.
  await Promise.race([loaded, once(page, 'did-navigate', { signal: stop })])
  if (!(await waitForLoad(page, stop))) throw new Error('No pudimos abrir la página.')
}

/** Controls the window in which the assistant visits the granted sites. The first navigation opens it. */
export function createControlledBrowser(isApproved: (url: string) => Promise<boolean>, open: () => Promise<Frame>) {
  let frame: Frame | undefined
  /** When the user last pressed a key or clicked on the site. */
  let lastInputAt = 0
  const getOpenFrame = () => (frame?.window.isDestroyed() ? undefined : frame)

  async function openNewFrame(stop: AbortSignal) {
    const opened = await open()
    // The user may have ended the access while the window was opening and could not be closed yet.
    if (stop.aborted) opened.window.destroy()
    stop.throwIfAborted()
    frame = opened
    const recordInput = (_event: unknown, { type }: { type: string }) => {
      if (/^(keyDown|mouseDown|gestureTap)$/.test(type)) lastInputAt = Date.now()
    }
    // Electron reports `input-event` only for the page itself, not for an embedded page of another site, where the user
    // may be signing in.
    opened.page
      .on('before-input-event', recordInput)
      .on('before-mouse-event', recordInput)
      .on('input-event', recordInput)
    return opened
  }

  return {
    async navigate(url: string, stop: AbortSignal) {
      if (!(await isApproved(url))) throw new Error('Sitio no habilitado.')
      stop.throwIfAborted()
      const { window, page } = getOpenFrame() ?? (await openNewFrame(stop))
      showWithoutFocus(window)
      await rejectIfClosed(window, loadPage(page, url, stop))
      return { titulo: page.getTitle(), sitio: new URL(url).hostname }
    },

    async act(action: PageAction, stop: AbortSignal) {
      const current = getOpenFrame()
      if (!current) throw new Error('Abrí un sitio habilitado antes de trabajar.')
      if (!(await isApproved(current.page.getURL()))) throw new Error('El navegador salió de los sitios habilitados.')
      stop.throwIfAborted()
      return rejectIfClosed(current.window, actOnPage(current, action, stop)).finally(() => {
        // Electron also reports the assistant's own keys.
        if (action.accion === 'tecla') lastInputAt = 0
      })
    },

    /**
     * Waits while the user types on the site, or is about to after a click. Otherwise a password could end up in another
     * field, or a screenshot could show which keys of an on-screen keyboard the user clicks.
     */
    async waitForUser(stop: AbortSignal) {
      while (Date.now() - lastInputAt < USER_PAUSE_MS) await pause(100, undefined, { signal: stop })
    },

    close: () => getOpenFrame()?.window.destroy(),
  }
}
