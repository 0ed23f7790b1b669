import { WIDGET_PAGE_POLICY, WIDGET_PAGE_SANDBOX } from '#core/contentPolicy.ts'
import { canNavigate, type Origins, PORTAL_ORIGIN, sameOrigin, withOrigin } from './policy.ts'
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
/** The body has been decoded on its way in, so its encoding and length no longer hold. */
const HEADERS_NOT_RETURNED = ['set-cookie', 'content-encoding', 'content-length']

const POLICY = 'content-security-policy'
const WIDGET_PAGE = /\/widgets\/.+\/vista(\/|$)/i

/**
 * Which hosts a widget's page may reach by any road. No content policy covers WebRTC, nor the names of hosts, which a
 * mere `preconnect` looks up. In a browser this would also end the page's links to outside; here they become questions
 * before it counts (`portal-window.ts`).
 */
function connectionAllowlist(policy: string): string {
  const hosts = policy.match(/[\w*-]+(\.[\w-]+)+(:[\d*]+)?/g) ?? []
  return `(${hosts.map((host) => `"https://${host}"`).join(' ')});redirects=allow`
}

function withoutHeaders(names: string[], source: Headers): Headers {
  const headers = new Headers(source)
  for (const name of names) headers.delete(name)
  return headers
}

/** Where the page is sent for a `location` of the server; nothing when it may not go there. */
export function localRedirect(location: string, origins: Origins): string | undefined {
  const target = new URL(location, origins.serverUrl)
  if (sameOrigin(target.href, origins.serverUrl)) return withOrigin(PORTAL_ORIGIN, target)
  return canNavigate(target.href, origins) ? target.href : undefined
}

export async function relay(request: Request, origins: Origins, fetchRemote: FetchRemote): Promise<Response> {
  // Electron never fires this signal so far: an abandoned request ends only when its answer's body is cancelled.
  const { method, signal } = request
  const { pathname, search } = new URL(request.url)
  // Escape by escape, and only those of letters and signs: a file's name may hold a bare "%".
  const isWidgetPage = WIDGET_PAGE.test(pathname.replace(/%[2-7][\da-f]/gi, decodeURIComponent))
  const sent = withoutHeaders(HEADERS_NOT_SENT, request.headers)
  sent.set('origin', origins.serverUrl)
  sent.set('referer', `${origins.serverUrl}/`)
  const body = method === 'GET' || method === 'HEAD' ? undefined : await request.arrayBuffer()

  const answer = await fetchRemote(origins.serverUrl + pathname + search, { method, headers: sent, body, signal })

  const headers = withoutHeaders(HEADERS_NOT_RETURNED, answer.headers)
  if (isWidgetPage) {
    // A server whose pages need a library names its host in a policy of its own.
    const policy = headers.get(POLICY) ?? ''
    headers.append(POLICY, /\bdefault-src\b/i.test(policy) ? WIDGET_PAGE_SANDBOX : WIDGET_PAGE_POLICY)
    headers.set('connection-allowlist', connectionAllowlist(policy))
  }
  const location = headers.get('location')
  if (location !== null) {
    const target = localRedirect(location, origins)
    if (!target) {
      await answer.body?.cancel()
      return new Response(null, { status: 502 })
    }
    headers.set('location', target)
  }
  return new Response(answer.body, { status: answer.status, statusText: answer.statusText, headers })
}
