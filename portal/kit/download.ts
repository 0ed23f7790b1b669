import { ignoreDoubleClick } from '#base/clicks.ts'
import { asRecord, asText, parseJson } from '#base/values.ts'
import { ApiError, AuthRequired, NetworkError } from '#core/api/errors.ts'
import { localeHeaders } from '#core/api/request.ts'
import { safeApiPath } from '#core/safeUrls.ts'
import { getLanguage } from '#locale/language.ts'
import { viewTexts } from '#locale/texts/views.ts'
import { textsIn } from '#locale/translate.ts'

/**
 * How long the browser can read the file. The browser starts reading only after the user has answered the "Save as"
 * dialog.
 */
const URL_LIFETIME_MS = 5 * 60_000

/** Saves content that was created in the page as a file. */
export function saveFile(content: Blob | string, name: string, type = 'text/plain;charset=utf-8') {
  // Ignore the second click of a double click, which would save the file again.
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
    // If the encoded name is invalid, use the plain one.
  }
  return quoted ?? bare ?? ''
}

function throwNetworkError(cause: unknown): never {
  throw new NetworkError(cause)
}

/**
 * Fetches a file from our server. The path must be safe. Rejects with an error message for the user: the server's message
 * or, if there is none, `fallbackMessage`.
 */
export async function fetchFile(path: string, fallbackMessage: string) {
  const response = await fetch(path, { headers: localeHeaders() }).catch(throwNetworkError)
  if (response.status === 401) throw new AuthRequired()
  const content = await response.blob().catch(throwNetworkError)
  if (!response.ok) {
    const errorBody = asRecord(parseJson(await content.text()))
    throw new ApiError(response.status, asText(errorBody.error) || fallbackMessage, errorBody)
  }
  return { content, suggestedName: parseFileName(response.headers.get('content-disposition') ?? '') }
}

/**
 * Downloads a file from our server and saves it under `name` or, by default, under the server's file name. Rejects with
 * an error message for the user.
 */
export async function downloadFile(url: string, name?: string): Promise<void> {
  const failureText = textsIn(getLanguage(), viewTexts)('kit.download_failed')
  const path = safeApiPath(url)
  if (!path) throw new Error(failureText)
  const { content, suggestedName } = await fetchFile(path, failureText)
  saveFile(content, name || suggestedName || 'archivo')
}
