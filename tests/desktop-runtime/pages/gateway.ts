import { once } from 'node:events'
import { createServer, type IncomingMessage, type ServerResponse } from 'node:http'
import { createSecureServer, type Http2ServerRequest, type Http2ServerResponse } from 'node:http2'
import type { AddressInfo } from 'node:net'
import type { Writable } from 'node:stream'
import { buffer } from 'node:stream/consumers'
import type { Browser } from 'playwright'
import { getTestCertificate } from '../certificate.ts'
import type { Session } from '../electron/session.ts'
import type { Machine } from '../machine.ts'
import { toChromiumAddress, toProgramAddress } from './addresses.ts'

type Incoming = IncomingMessage | Http2ServerRequest

// The headers that are not passed on. Node's `fetch` has already decoded the body, so its encoding and length are
// wrong. HTTP/2 forbids headers about the connection.
const NOT_PASSED = /^(:.*|host|connection|proxy-connection|keep-alive|transfer-encoding|content-(encoding|length))$/

/** Returns the origin of the page that made a request. Electron adds it to requests for the program's scheme. */
function findInitiatorOrigin(headers: Headers) {
  const site = headers.get('sec-fetch-site')
  if (site === 'none') return undefined
  const referer = headers.get('referer')?.match(/^[^/]+\/\/[^/]+/)?.[0]
  return headers.get('origin') ?? referer ?? (site === 'same-origin' ? undefined : 'null')
}

async function fetchForPage({ scheme }: Machine, session: Session, incoming: Incoming, signal: AbortSignal) {
  const address = 'authority' in incoming ? `https://${incoming.authority}${incoming.url}` : (incoming.url ?? '')
  const url = toProgramAddress(scheme, address)
  const headers = new Headers()
  for (const [name, value] of Object.entries(incoming.headers)) {
    if (!NOT_PASSED.test(name)) headers.set(name, toProgramAddress(scheme, String(value)))
  }
  const body = /^(GET|HEAD)$/.test(incoming.method ?? '') ? null : new Uint8Array(await buffer(incoming))
  const init = { method: incoming.method, headers, body }
  if (url === address) return session.fetch(url, { ...init, signal, redirect: 'manual' })
  if (!session.schemeHandler) throw new Error(`This session has no handler for ${url}.`)
  // Do not pass the signal. If a page abandons a request, Electron only cancels the body of the response.
  return session.schemeHandler(Object.assign(new Request(url, init), { initiatorOrigin: findInitiatorOrigin(headers) }))
}

/**
 * Starts the proxy through which all pages of a session load the program's scheme and other sites, and returns its
 * address. It uses HTTP/2, because with HTTP/1.1 six open event streams would block every other request.
 */
export async function startGateway(machine: Machine, session: Session, browser: Browser) {
  async function serve(incoming: Incoming, outgoing: ServerResponse | Http2ServerResponse) {
    const gone = new AbortController()
    const sink: Writable = outgoing
    const head: { writeHead(status: number): unknown } = outgoing
    let finished = false
    sink.once('close', () => finished || gone.abort())
    try {
      const response = await fetchForPage(machine, session, incoming, gone.signal)
      if (gone.signal.aborted) return await response.body?.cancel()
      for (const [name, value] of response.headers) {
        if (!NOT_PASSED.test(name)) outgoing.appendHeader(name, toChromiumAddress(machine.scheme, value))
      }
      head.writeHead(response.status)
      await response.body?.pipeTo(new WritableStream({ write: (piece) => void sink.write(piece) }), {
        signal: gone.signal,
      })
      finished = true
      sink.end()
    } catch (error) {
      sink.destroy(error as Error)
    }
  }

  const secure = createSecureServer(await getTestCertificate(), serve)
  const proxy = createServer(serve).on('connect', (_, socket) => {
    socket.on('error', () => {}).write('HTTP/1.1 200 OK\r\n\r\n')
    secure.emit('connection', socket)
  })
  await once(proxy.listen(0, '127.0.0.1').unref(), 'listening')
  browser.once('disconnected', () => proxy.close())
  return `http://127.0.0.1:${(proxy.address() as AddressInfo).port}`
}
