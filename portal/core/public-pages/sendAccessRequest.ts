import { asRecord, asText, isRecord } from '#base/values.ts'
import { apiUrl, path } from '../api/path.ts'
import { fetchBeforeSwitch, postJson, screenHeaders } from '../api/request.ts'

/** `website` is a hidden field that only bots fill in. */
type AccessRequest = Record<'name' | 'company' | 'email' | 'need' | 'website', string>

/**
 * Sends the contact form. Not with `apiRequest`, whose errors are in the portal's language, and which accepts an
 * unreadable response as an empty one.
 */
export async function sendAccessRequest(request: AccessRequest, texts: { errorRed: string; errorGuardar: string }) {
  const options = { ...postJson(request), headers: { ...screenHeaders(), 'content-type': 'application/json' } }
  const response = await fetchBeforeSwitch(apiUrl(path`/access-request`), options).catch(() => undefined)
  const body: unknown = await response?.json().catch(() => undefined)
  const errorText = asText(asRecord(body).error)
  if (response?.ok && isRecord(body) && !errorText) return
  window.gallimantraMetrics?.formError()
  throw new Error(response ? errorText || texts.errorGuardar : texts.errorRed)
}
