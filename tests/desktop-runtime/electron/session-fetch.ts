import type { CookieJar } from 'tough-cookie'
import type { Machine } from '../machine.ts'

const LOOPBACK = ['localhost', '127.0.0.1', '[::1]']
const REDIRECTS = [301, 302, 303, 307, 308]

async function fetchWithoutRedirect(machine: Machine, url: URL, init: RequestInit) {
  // A program that has ended receives no more responses.
  if (machine.ended) return new Promise<never>(() => {})
  const site = machine.options.sites?.[url.origin]
  if (site) return site(new Request(url, init))
  if (!LOOPBACK.includes(url.hostname)) throw new TypeError('net::ERR_NAME_NOT_RESOLVED')
  return fetch(url, { ...init, redirect: 'manual' })
}

/** Fetches with the session's cookies. Follows redirects itself, because each step may set cookies. */
export async function fetchWithSessionCookies(
  machine: Machine,
  jar: CookieJar,
  input: string | Request,
  init?: RequestInit,
) {
  const request = new Request(input, init)
  // `request` has its own signal, which stops following the caller's signal after garbage collection.
  const signal = init?.signal ?? (input instanceof Request ? input.signal : undefined)
  const withCookies = request.credentials !== 'omit'
  let url = new URL(request.url)
  let content = { method: request.method, body: request.body ? await request.arrayBuffer() : null }
  for (let step = 0; step < 20; step++) {
    const headers = new Headers(request.headers)
    const cookie = withCookies && (await jar.getCookieString(url.href))
    if (cookie) headers.set('cookie', cookie)
    const response = await fetchWithoutRedirect(machine, url, { ...content, headers, signal })
    for (const line of withCookies ? response.headers.getSetCookie() : []) {
      await jar.setCookie(line, url.href, { ignoreError: true })
    }
    const location = REDIRECTS.includes(response.status) && response.headers.get('location')
    if (!location || request.redirect === 'manual') return response
    if (request.redirect === 'error') throw new TypeError('The redirect policy is "error".')
    url = new URL(location, url)
    if (response.status < 307) content = { method: 'GET', body: null }
  }
  throw new TypeError('net::ERR_TOO_MANY_REDIRECTS')
}
