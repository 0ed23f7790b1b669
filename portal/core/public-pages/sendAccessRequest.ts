import { asRecord, asText, isRecord } from '#base/values.ts'
import { apiUrl, path } from '../api/path.ts'
import { fetchBeforeSwitch, localeHeaders, postJson } from '../api/request.ts'

/** `website` is a hidden field that only bots fill in. */
type AccessRequest = Record<'name' | 'company' | 'email' | 'need' | 'website', string>

/**
 * Sends the contact form. Does not use `apiRequest`, whose error texts are in the portal's language and not in the
 * page's. It would also accept an unreadable response.
 */
export async function sendAccessRequest(request: AccessRequest, texts: { errorRed: string; errorGuardar: string }) {
  const options = { ...postJson(request), headers: { ...localeHeaders(), 'content-type': 'application/json' } }
  const response = await fetchBeforeSwitch(apiUrl(path`/access-request`), options).catch(() => undefined)
  const body: unknown = await response?.json().catch(() => undefined)
  const errorText = asText(asRecord(body).error)
  if (response?.ok && isRecord(body) && !errorText) return
  window.gallimantraMetrics?.formError()
  throw new Error(response ? errorText || texts.errorGuardar : texts.errorRed)
}
