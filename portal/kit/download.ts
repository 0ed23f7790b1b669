import { ignoreDoubleClick } from '#base/press.ts'
import { asRecord, asText, parseJson } from '#base/values.ts'
import { ApiError, AuthRequired, NetworkError } from '#core/api/errors.ts'
import { screenHeaders } from '#core/api/request.ts'
import { safeApiPath } from '#core/safeUrls.ts'
import { getLanguage } from '#locale/language.ts'
import { kitTexts } from '#locale/texts/kit.ts'
import { textsIn } from '#locale/translate.ts'

/** Long enough for a "Save as" box: the file is read only once it has been answered. */
const URL_LIFETIME_MS = 5 * 60_000

/** Hands something made in the page to the user as a file. */
export function saveFile(content: Blob | string, name: string, type = 'text/plain;charset=utf-8') {
  // The second half of a double click would save it once more.
  ignoreDoubleClick()
  const link = document.createElement('a')
  link.href = URL.createObjectURL(typeof content === 'string' ? new Blob([content], { type }) : content)
  link.download = name
  link.click()
  setTimeout(() => URL.revokeObjectURL(link.href), URL_LIFETIME_MS)
}

export const saveCsvFile = (csv: string, name: string) => saveFile(csv, name, 'text/csv;charset=utf-8')

function parseFileName(disposition: string): string {
  const encoded = /filename\*=utf-8''([^;]+)/i.exec(disposition)?.[1]
  const [, quoted, bare] = /filename=(?:"([^"]*)"|([^;]+))/i.exec(disposition) ?? []
  try {
    if (encoded) return decodeURIComponent(encoded)
  } catch {
    // A name that is badly encoded still leaves the plain one.
  }
  return quoted ?? bare ?? ''
}

function throwNetworkError(cause: unknown): never {
  throw new NetworkError(cause)
}

/** Rejects with the text to show: the server's, or else `failure`. */
export async function fetchFile(address: string, failure: string) {
  const checked = safeApiPath(address)
  if (!checked) throw new Error(failure)
  const response = await fetch(checked, { headers: screenHeaders() }).catch(throwNetworkError)
  if (response.status === 401) throw new AuthRequired()
  const content = await response.blob().catch(throwNetworkError)
  if (!response.ok) {
    const errorBody = asRecord(parseJson(await content.text()))
    throw new ApiError(response.status, asText(errorBody.error) || failure, errorBody)
  }
  return { content, offered: parseFileName(response.headers.get('content-disposition') ?? '') }
}

/**
 * Fetches a file of our server and saves it, under the server's name for it unless one is given. Rejects with the text
 * to show, so that a refusal is never saved as if it were the file: `action.run(() => downloadFile(address))`.
 */
export async function downloadFile(address: string, name?: string): Promise<void> {
  const { content, offered } = await fetchFile(address, textsIn(getLanguage(), kitTexts)('kit.download_failed'))
  saveFile(content, name || offered || 'archivo')
}
