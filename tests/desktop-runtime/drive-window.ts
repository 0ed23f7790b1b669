import type { Locator } from 'playwright'
import { PNG } from 'pngjs'
import type { WebContents } from './electron/web-contents.ts'
import type { BrowserWindow } from './electron/window.ts'
import { emitCancellable } from './machine.ts'

async function centreOf(target: Locator) {
  const box = await target.boundingBox()
  if (!box) throw new Error(`${target} is not visible.`)
  return { x: box.x + box.width / 2, y: box.y + box.height / 2 }
}

async function pictureOf(contents: WebContents) {
  return PNG.sync.read(await (await contents.settled()).page.screenshot())
}

/** What a user can do with one window. `page` is its child view, `chrome` the window's own page beneath it. */
export async function driveWindow(window: BrowserWindow) {
  const view = window.contentView.children[0]
  const contents = view?.webContents ?? window.webContents
  const [{ page, cdp, bridge }, { page: chrome }] = await Promise.all([
    contents.settled(),
    window.webContents.settled(),
  ])
  return {
    window,
    contents,
    page,
    chrome,
    /** The address as the program sees it; `page.url()` shows the scheme as `https:`. */
    url: () => contents.getURL(),

    /** A real drop of files and folders from the disk. */
    async drop(paths: string[], target = page.locator('body')) {
      const place = { ...(await centreOf(target)), data: { items: [], files: paths, dragOperationsMask: 1 } }
      await bridge?.announceDrop(paths)
      for (const type of ['dragEnter', 'dragOver', 'drop'] as const) {
        await cdp.send('Input.dispatchDragEvent', { type, ...place })
      }
    },

    /** Presses a key such as `Control+r` past the program's guard; tells whether it reached the page. */
    async press(keys: string) {
      const parts = keys.split('+')
      const key = parts.at(-1) ?? ''
      const [control, shift, alt, meta] = ['Control', 'Shift', 'Alt', 'Meta'].map((name) => parts.includes(name))
      const code = /^[a-z]$/i.test(key) ? `Key${key.toUpperCase()}` : key
      const input = { type: 'keyDown', key, code, control, shift, alt, meta }
      const reached = emitCancellable(contents, 'before-input-event', {}, input)
      if (reached) await page.keyboard.press(keys)
      return reached
    },

    /** Chromium does not let its own permission questions be answered from outside, so a test asks in its place. */
    askPermission(permission: string, details: { mediaTypes?: Array<'audio' | 'video'> } = {}) {
      const request = { requestingUrl: contents.getURL(), isMainFrame: true, ...details }
      return new Promise<boolean>((resolve) => {
        const handler = contents.session.permissionRequest
        if (handler) handler(contents as unknown as Electron.WebContents, permission as 'media', resolve, request)
        else resolve(true)
      })
    },

    /** Playwright gives a crashed page up for good, so the program only hears of a crash and the page lives on. */
    crash: () => void contents.emit('render-process-gone', {}, { reason: 'crashed', exitCode: 1 }),

    /** The whole window as a PNG file's bytes. */
    async picture() {
      const whole = await pictureOf(window.webContents)
      if (view) {
        const { x, y, width, height } = view.getBounds()
        PNG.bitblt(await pictureOf(contents), whole, 0, 0, width, height, x, y)
      }
      return PNG.sync.write(whole)
    },
  }
}
