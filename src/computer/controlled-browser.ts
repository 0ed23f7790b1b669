import type { BrowserWindow, WebContents } from 'electron'
import type { PageAction } from '../computer-contract.ts'
import { actOnPage } from './page-actions.ts'

export type Frame = { window: BrowserWindow; page: WebContents }
export type ControlledBrowser = ReturnType<typeof createControlledBrowser>

/** The runtime never answers for a page that went away meanwhile, and the agent would stay busy for good. */
function unlessClosed<Result>(window: BrowserWindow, work: Promise<Result>) {
  return new Promise<Result>((resolve, reject) => {
    const fail = () => reject(new Error('Se cerró el navegador.'))
    window.once('closed', fail)
    void work.then(resolve, reject).then(() => window.off('closed', fail))
  })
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
      await page.loadURL(url)
      return { titulo: page.getTitle(), sitio: new URL(url).hostname }
    },

    async act(action: PageAction, stop: AbortSignal) {
      const shown = openFrame()
      if (!shown) throw new Error('Abrí un sitio habilitado antes de trabajar.')
      if (!(await isApproved(shown.page.getURL()))) throw new Error('El navegador salió de los sitios habilitados.')
      stop.throwIfAborted()
      return unlessClosed(shown.window, actOnPage(shown, action, stop))
    },

    close: () => openFrame()?.window.destroy(),
  }
}
