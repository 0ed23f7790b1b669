import type { Locator } from 'playwright'
import { PNG } from 'pngjs'
import type { WebContents } from './electron/web-contents.ts'
import type { BrowserWindow } from './electron/window.ts'
import { emitCancellable } from './machine.ts'

async function centerOf(target: Locator) {
  const box = await target.boundingBox()
  if (!box) throw new Error(`${target} is not visible.`)
  return { x: box.x + box.width / 2, y: box.y + box.height / 2 }
}

async function screenshotOf(contents: WebContents) {
  return PNG.sync.read(await (await contents.settled()).page.screenshot())
}

/** Returns what a user can do with one window. `page` is the portal, `chrome` the title bar around it. */
export async function createWindowDriver(window: BrowserWindow) {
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
    /** The address as the program sees it. `page.url()` would return `https:` instead of the program's scheme. */
    url: () => contents.getURL(),

    /** Drops files and folders from the disk, like a real user. */
    async drop(paths: string[], target = page.locator('body')) {
      const place = { ...(await centerOf(target)), data: { items: [], files: paths, dragOperationsMask: 1 } }
      await bridge?.announceDrop(paths)
      for (const type of ['dragEnter', 'dragOver', 'drop'] as const) {
        await cdp.send('Input.dispatchDragEvent', { type, ...place })
      }
    },

    /** Presses a key such as `Control+r`. Resolves to false if the program did not let it reach the page. */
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

    /** Asks the program for a permission as the page would. A real request may open a dialog that tests cannot use. */
    askPermission(permission: string, details: { mediaTypes?: Array<'audio' | 'video'> } = {}) {
      const request = { requestingUrl: contents.getURL(), isMainFrame: true, ...details }
      return new Promise<boolean>((resolve) => {
        const handler = contents.session.permissionRequest
        if (handler) handler(contents as unknown as Electron.WebContents, permission as 'media', resolve, request)
        else resolve(true)
      })
    },

    /** Only reports a crash to the program, because Playwright cannot use a page that has really crashed. */
    crash: () => void contents.emit('render-process-gone', {}, { reason: 'crashed', exitCode: 1 }),

    /** Returns a screenshot of the whole window as a PNG file. */
    async screenshot() {
      const whole = await screenshotOf(window.webContents)
      if (view) {
        const { x, y, width, height } = view.getBounds()
        PNG.bitblt(await screenshotOf(contents), whole, 0, 0, width, height, x, y)
      }
      return PNG.sync.write(whole)
    },
  }
}
