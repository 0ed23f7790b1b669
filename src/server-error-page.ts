import type { BrowserWindow, WebContents } from 'electron'
import { asRecord, asText, parseJson } from '#base/values.ts'
import { showServerError } from './message-boxes.ts'

/** The id of an isolated world, in which the document cannot change the result of the script. */
const SCRIPT_WORLD = 1002
const READ_ERROR_RESPONSE = `
  document.contentType === 'application/json' && performance.getEntriesByType('navigation')[0]?.responseStatus !== 200
    ? document.querySelector('pre')?.textContent
    : ''`
const MAX_MESSAGE_LENGTH = 200

/**
 * Closes a window for a document of the server, such as an invoice's PDF, if the server responded with an error. Shows
 * the error in a message box instead. A JSON file that loaded successfully stays open.
 */
export function closeOnServerError(window: BrowserWindow, page: WebContents) {
  page.on('did-finish-load', async () => {
    const record = await page
      .executeJavaScriptInIsolatedWorld(SCRIPT_WORLD, [{ code: READ_ERROR_RESPONSE }])
      .catch(() => '')
    const message = asText(asRecord(parseJson(asText(record))).error).slice(0, MAX_MESSAGE_LENGTH)
    if (!message) return
    if (!window.isDestroyed()) window.close()
    await showServerError(message)
  })
}
