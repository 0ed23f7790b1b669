import { STORED_FILE_POLICY, WIDGET_PAGE_POLICY, WIDGET_PAGE_SANDBOX } from '#core/contentPolicy.ts'
import { isWidgetPage } from '#core/safeUrls.ts'
import { canNavigate, type Origins, PORTAL_ORIGIN, replaceOrigin, sameOrigin } from './policy.ts'
import type { FetchRemote } from './session-fetch.ts'

const HEADERS_NOT_SENT = [
  'cookie',
  'host',
  'authorization',
  'proxy-authorization',
  'content-length',
  'sec-fetch-site',
  'sec-fetch-mode',
  'sec-fetch-dest',
]
/** Encoding and length no longer apply, because the body has already been decoded. */
const HEADERS_NOT_RETURNED = ['set-cookie', 'content-encoding', 'content-length']

const POLICY = 'content-security-policy'

/**
 * Returns a header that limits the hosts that a widget page may contact. Unlike a content security policy, it also
 * applies to WebRTC and `preconnect`. Links to other sites still work, because the system browser opens them.
 */
function createConnectionAllowlist(policy: string): string {
  const hosts = policy.match(/[\w*-]+(\.[\w-]+)+(:[\d*]+)?/g) ?? []
  return `(${hosts.map((host) => `"https://${host}"`).join(' ')});redirects=allow`
}

function copyHeadersWithout(names: string[], source: Headers): Headers {
  const headers = new Headers(source)
  for (const name of names) headers.delete(name)
  return headers
}

/**
 * Converts the server's `location` header to an address for the page. Returns undefined if the page may not go there.
 */
export function localRedirect(location: string, origins: Origins): string | undefined {
  const target = new URL(location, origins.serverUrl)
  if (sameOrigin(target.href, origins.serverUrl)) return replaceOrigin(PORTAL_ORIGIN, target)
  return canNavigate(target.href, origins) ? target.href : undefined
}

export async function relayToServer(request: Request, origins: Origins, fetchRemote: FetchRemote): Promise<Response> {
  const { method } = request
  const { pathname, search } = new URL(request.url)
  const sent = copyHeadersWithout(HEADERS_NOT_SENT, request.headers)
  sent.set('origin', origins.serverUrl)
  sent.set('referer', `${origins.serverUrl}/`)
  const body = method === 'GET' || method === 'HEAD' ? undefined : await request.arrayBuffer()

  const response = await fetchRemote(origins.serverUrl + pathname + search, { method, headers: sent, body })

  const headers = copyHeadersWithout(HEADERS_NOT_RETURNED, response.headers)
  const policy = headers.get(POLICY) ?? ''
  if (isWidgetPage(pathname)) {
    // If the server sends its own policy, for example with the host of a library, add only the sandbox to it.
    headers.append(POLICY, /\bdefault-src\b/i.test(policy) ? WIDGET_PAGE_SANDBOX : WIDGET_PAGE_POLICY)
    headers.set('connection-allowlist', createConnectionAllowlist(policy))
  } else if (policy === 'sandbox') {
    // The response is a stored file, and the server does not limit yet what it may load.
    headers.set(POLICY, STORED_FILE_POLICY)
  }
  const location = headers.get('location')
  if (location !== null) {
    const target = localRedirect(location, origins)
    if (!target) {
      await response.body?.cancel()
      return new Response(null, { status: 502 })
    }
    headers.set('location', target)
  }
  return new Response(response.body, { status: response.status, statusText: response.statusText, headers })
}
