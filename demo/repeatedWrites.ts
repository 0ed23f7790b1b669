import type { MiddlewareHandler } from 'hono'

/** How long a response is kept. It can take minutes until a browser notices that a connection is broken. */
const KEEP_MS = 10 * 60_000

/**
 * Responds to a repeated write with the response to the first one, so that a payment is not booked twice. If a
 * connection breaks before the response arrives, the browser may repeat the write automatically, with the same key.
 */
export function deduplicateWrites(): MiddlewareHandler {
  const recentResponses = new Map<string, Promise<Response>>()
  return async (c, next) => {
    const key = c.req.header('idempotency-key')
    if (!key) return next()
    // Wait for the whole body, so that a broken upload does not count as the first request.
    await c.req.raw.clone().arrayBuffer()
    // Identify the user by the cookie and not by the session. If the write was a sign-out, its session no longer exists
    // when the write is repeated.
    const id = `${key} ${c.req.header('cookie')}`
    const first = recentResponses.get(id)
    if (first) return (await first).clone()
    const { promise, resolve } = Promise.withResolvers<Response>()
    recentResponses.set(id, promise)
    await next()
    // Keep no copy of a streamed answer, which would hold the connection open after the user has left. A repeated
    // request gets a 409, and the portal then fetches the answer.
    const isStream = c.res.headers.get('content-type') === 'text/event-stream'
    resolve(isStream ? Response.json({ error: 'Este mensaje ya llegó.' }, { status: 409 }) : c.res.clone())
    setTimeout(() => recentResponses.delete(id), KEEP_MS).unref()
  }
}
