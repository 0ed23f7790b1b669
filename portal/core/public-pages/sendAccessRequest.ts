import { asRecord, asText, isRecord } from '#base/values.ts'
import { apiUrl, path } from '../api/path.ts'
import { postJson, screenHeaders } from '../api/request.ts'

/** `website` is the trap field: only a program fills it. */
type AccessRequest = Record<'name' | 'company' | 'email' | 'need' | 'website', string>

/** Not through `apiRequest`, which speaks the portal's language and takes an unreadable answer for an empty one. */
export async function sendAccessRequest(request: AccessRequest, texts: { errorRed: string; errorGuardar: string }) {
  const headers = { ...screenHeaders(), 'content-type': 'application/json' }
  const response = await fetch(apiUrl(path`/access-request`), { ...postJson(request), headers }).catch(() => undefined)
  const body: unknown = await response?.json().catch(() => undefined)
  const errorText = asText(asRecord(body).error)
  if (response?.ok && isRecord(body) && !errorText) return
  window.gallimantraMetrics?.formError()
  throw new Error(response ? errorText || texts.errorGuardar : texts.errorRed)
}
