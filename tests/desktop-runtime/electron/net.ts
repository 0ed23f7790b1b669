import { EventEmitter } from 'node:events'
import { Readable } from 'node:stream'

type Options = Electron.ClientRequestConstructorOptions

/** Converts a response to the Node stream that Electron returns. */
function toIncomingMessage(response: Response) {
  const body = Readable.from(response.body ?? [], { objectMode: false })
  const { status: statusCode, statusText: statusMessage } = response
  return Object.assign(body, { statusCode, statusMessage, headers: Object.fromEntries(response.headers) })
}

/**
 * Replaces Electron's `net.request`. The result has no `followRedirect`, because neither the program nor its update
 * client calls it.
 */
function request(options: Options) {
  const { session, method, credentials = 'omit', protocol, hostname, port, path } = options
  const url = options.url ?? `${protocol}//${hostname}${port ? `:${port}` : ''}${path}`
  const controller = new AbortController()
  const events = new EventEmitter()
  let message: Readable | undefined

  async function send(body?: string | Buffer) {
    if (!session) throw new Error('The stand-in has no default session.')
    const headers = options.headers as Record<string, string>
    const init = { method, headers, credentials, body: body as BodyInit, signal: controller.signal }
    const response = await session.fetch(url, { ...init, redirect: options.redirect })
    const location = response.status >= 300 && response.status < 400 && response.headers.get('location')
    if (location) {
      events.emit('redirect', response.status, method, new URL(location, url).href, {})
      throw new Error('Redirect was cancelled')
    }
    message = toIncomingMessage(response)
    events.emit('response', message)
  }

  return Object.assign(events, {
    end(body?: string | Buffer) {
      send(body).catch((error) => controller.signal.aborted || events.emit('error', error))
    },
    abort() {
      message?.destroy()
      controller.abort()
    },
  })
}

export const net = { request } as unknown as Pick<Electron.Net, 'request'>
