import type { BrowserWindow, WebContents } from 'electron'
import { asRecord, asText, parseJson } from '#base/values.ts'
import { showServerError } from './message-boxes.ts'

/** Apart from the page's own world, in which a document could have the answer say anything. */
const SCRIPT_WORLD = 1002
const READ_ERROR_RESPONSE = `
  document.contentType === 'application/json' && performance.getEntriesByType('navigation')[0]?.responseStatus !== 200
    ? document.querySelector('pre')?.textContent
    : ''`
const MAX_MESSAGE_LENGTH = 200

/**
 * For a window that was opened on a document of the server, such as an invoice's PDF. When there is none, the answer is
 * a record meant for programs: its sentence becomes a message, and the window has nothing left to show. A file that holds
 * such a record itself is left alone.
 */
export function closeOnServerError(window: BrowserWindow, page: WebContents) {
  page.on('did-finish-load', async () => {
    const record = await page
      .executeJavaScriptInIsolatedWorld(SCRIPT_WORLD, [{ code: READ_ERROR_RESPONSE }])
      .catch(() => '')
    const sentence = asText(asRecord(parseJson(asText(record))).error).slice(0, MAX_MESSAGE_LENGTH)
    if (!sentence) return
    if (!window.isDestroyed()) window.close()
    await showServerError(sentence)
  })
}
