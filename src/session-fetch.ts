import type { Readable } from 'node:stream'
import type { ClientRequest, IncomingMessage, Net, Session } from 'electron'

export type RemoteRequest = {
  method?: string
  headers?: HeadersInit
  body?: string | ArrayBuffer
  credentials?: 'include' | 'omit'
  signal?: AbortSignal
}

/** A request with the session's cookies. It never follows a redirect: the redirect is the answer. */
export type FetchRemote = (url: string, request?: RemoteRequest) => Promise<Response>

const STATUSES_WITHOUT_BODY = [204, 205, 304]

function toHeaders(received: Record<string, string | string[]>): Headers {
  const headers = new Headers()
  for (const [name, values] of Object.entries(received)) {
    // Chromium decodes a file name sent as raw UTF-8, and `Headers` throws at any character beyond Latin-1.
    for (const value of [values].flat()) headers.append(name, value.replace(/[\u0100-\u{10ffff}]/gu, encodeURI))
  }
  return headers
}

/** When a page abandons a request, the runtime only cancels the body that it was given: that must cut the line. */
function toResponse(request: ClientRequest, answer: IncomingMessage): Response {
  const init = { status: answer.statusCode, statusText: answer.statusMessage, headers: toHeaders(answer.headers) }
  const source = answer as unknown as Readable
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

/** Built on `net.request` because `session.fetch` rejects a redirect that it may not follow and never shows it. */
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
        // What is stored would outlive the sign-out.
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
      request.on('response', (answer) => resolveWith(() => toResponse(request, answer)))
      request.on('redirect', (status, _method, location) => {
        resolveWith(() => new Response(null, { status, headers: { location } }))
        request.abort()
      })
      request.end(body instanceof ArrayBuffer ? Buffer.from(body) : body)
    })
}

/** The server takes a POST only from its own origin. */
export function jsonPost(serverUrl: string, body: unknown): RemoteRequest {
  return {
    method: 'POST',
    headers: { 'content-type': 'application/json', origin: serverUrl },
    body: JSON.stringify(body),
  }
}
