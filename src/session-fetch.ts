import type { Readable } from 'node:stream'
import type { ClientRequest, IncomingMessage, Net, Session } from 'electron'

export type RemoteRequest = {
  method?: string
  headers?: HeadersInit
  body?: string | ArrayBuffer
  credentials?: 'include' | 'omit'
  signal?: AbortSignal
}

/** Sends a request with the session's cookies. A redirect is not followed, but returned as the response. */
export type FetchRemote = (url: string, request?: RemoteRequest) => Promise<Response>

const STATUSES_WITHOUT_BODY = [204, 205, 304]

function toHeaders(received: Record<string, string | string[]>): Headers {
  const headers = new Headers()
  for (const [name, values] of Object.entries(received)) {
    // Escape characters beyond Latin-1, which `Headers` rejects. The file name of a download can contain them.
    for (const value of [values].flat()) headers.append(name, value.replace(/[\u0100-\u{10ffff}]/gu, encodeURI))
  }
  return headers
}

/**
 * Converts Electron's response. If a page abandons the request, Electron only cancels the response's body. So
 * cancelling the body aborts the request.
 */
function convertResponse(request: ClientRequest, response: IncomingMessage): Response {
  const init = { status: response.statusCode, statusText: response.statusMessage, headers: toHeaders(response.headers) }
  const source = response as unknown as Readable
  source.on('error', () => {})
  if (STATUSES_WITHOUT_BODY.includes(init.status)) {
    source.resume()
    return new Response(null, init)
  }
  const chunks = source[Symbol.asyncIterator]()
  const body = new ReadableStream<Uint8Array>({
    async pull(controller) {
      const { done, value } = await chunks.next()
      if (done) controller.close()
      else controller.enqueue(value)
    },
    cancel: () => request.abort(),
  })
  return new Response(body, init)
}

/** Returns a `FetchRemote` for a session. It uses `net.request`, because `session.fetch` cannot return a redirect. */
export function createSessionFetch(net: Pick<Net, 'request'>, session: Session): FetchRemote {
  return (url, { method = 'GET', headers, body, credentials = 'include', signal } = {}) =>
    new Promise((resolve, reject) => {
      signal?.throwIfAborted()
      const request = net.request({
        url,
        method,
        session,
        credentials,
        redirect: 'manual',
        // Cached responses would remain on the disk after the user signs out.
        cache: 'no-store',
        headers: Object.fromEntries(new Headers(headers)),
      })
      function fail(reason: unknown) {
        reject(reason)
        request.abort()
      }
      function resolveWith(build: () => Response) {
        try {
          resolve(build())
        } catch (error) {
          fail(error)
        }
      }
      signal?.addEventListener('abort', () => fail(signal.reason), { once: true })
      request.on('error', reject)
      request.on('response', (response) => resolveWith(() => convertResponse(request, response)))
      request.on('redirect', (status, _method, location) => {
        resolveWith(() => new Response(null, { status, headers: { location } }))
        request.abort()
      })
      request.end(body instanceof ArrayBuffer ? Buffer.from(body) : body)
    })
}

/** Returns the options of a POST. The server accepts it only from its own origin. */
export function jsonPostOptions(serverUrl: string, body: unknown): RemoteRequest {
  return {
    method: 'POST',
    headers: { 'content-type': 'application/json', origin: serverUrl },
    body: JSON.stringify(body),
  }
}
