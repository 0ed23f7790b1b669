import { once } from 'node:events'
import type { BrowserWindow, WebContents } from 'electron'
import { asRecord } from '#base/values.ts'
import type { PageAction } from '../computer-contract.ts'
import { actOnPage } from './page-actions.ts'

const ABORTED = -3

export type Frame = { window: BrowserWindow; page: WebContents }
export type ControlledBrowser = ReturnType<typeof createControlledBrowser>

/** The runtime never answers for a page that went away meanwhile, and the agent would stay busy for good. */
function rejectIfClosed<Result>(window: BrowserWindow, work: Promise<Result>) {
  return new Promise<Result>((resolve, reject) => {
    const fail = () => reject(new Error('Se cerró el navegador.'))
    window.once('closed', fail)
    void work.then(resolve, reject).then(() => window.off('closed', fail))
  })
}

/**
 * Waits until the page rests, and tells whether it shows what it set out for. That the load which it gave up was aborted
 * may be reported only now, and says nothing of the one that took its place.
 */
async function waitForLoad(page: WebContents, stop: AbortSignal) {
  let hasFailed = false
  const note = (_event: unknown, code: number, _reason: string, _url: string, isMainFrame: boolean) => {
    hasFailed ||= isMainFrame && code !== ABORTED
  }
  page.on('did-fail-load', note)
  try {
    while (page.isLoading()) await once(page, 'did-stop-loading', { signal: stop })
  } finally {
    page.off('did-fail-load', note)
  }
  return !hasFailed
}

async function load(page: WebContents, url: string, stop: AbortSignal) {
  try {
    await page.loadURL(url)
  } catch (error) {
    // That is also how the runtime ends when the page moves on by script while it loads, as many start pages do.
    if (asRecord(error).code !== 'ERR_ABORTED' || !(await waitForLoad(page, stop))) throw error
  }
}

/** The one window of a grant: opened by the first navigation, and anew after it was closed. */
export function createControlledBrowser(isApproved: (url: string) => Promise<boolean>, open: () => Promise<Frame>) {
  let frame: Frame | undefined
  const openFrame = () => (frame?.window.isDestroyed() ? undefined : frame)

  async function openFor(stop: AbortSignal) {
    const opened = await open()
    // Access may have been cut meanwhile, when there was no window to close yet.
    if (stop.aborted) opened.window.destroy()
    stop.throwIfAborted()
    frame = opened
    return opened
  }

  return {
    async navigate(url: string, stop: AbortSignal) {
      if (!(await isApproved(url))) throw new Error('Sitio no habilitado.')
      stop.throwIfAborted()
      const { window, page } = openFrame() ?? (await openFor(stop))
      window.show()
      await rejectIfClosed(window, load(page, url, stop))
      return { titulo: page.getTitle(), sitio: new URL(url).hostname }
    },

    async act(action: PageAction, stop: AbortSignal) {
      const shown = openFrame()
      if (!shown) throw new Error('Abrí un sitio habilitado antes de trabajar.')
      if (!(await isApproved(shown.page.getURL()))) throw new Error('El navegador salió de los sitios habilitados.')
      stop.throwIfAborted()
      return rejectIfClosed(shown.window, actOnPage(shown, action, stop))
    },

    close: () => openFrame()?.window.destroy(),
  }
}
