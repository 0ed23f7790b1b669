import type { MiddlewareHandler } from 'hono'

/** It can take minutes until a browser notices that a connection is broken. */
const KEEP_MS = 10 * 60_000

/**
 * If the connection breaks before a response arrives, the browser may send a write again by itself, with the same key.
 * Returns the response to the first one, so that a payment is not booked twice.
 */
export function recognizeRepeatedWrites(): MiddlewareHandler {
  const recentResponses = new Map<string, Promise<Response>>()
  return async (c, next) => {
    const key = c.req.header('idempotency-key')
    if (!key) return next()
    // Wait for the whole body. If the connection breaks during an upload, only the repetition counts.
    await c.req.raw.clone().arrayBuffer()
    // Compare the cookie and not its session, which a sign-out or a new password has ended before the repetition.
    const id = `${key} ${c.req.header('cookie')}`
    const first = recentResponses.get(id)
    if (first) return (await first).clone()
    const { promise, resolve } = Promise.withResolvers<Response>()
    recentResponses.set(id, promise)
    await next()
    // A copy of a streamed answer would keep its connection open after the user has left. After a 409, the portal fetches
    // the answer itself.
    const isStream = c.res.headers.get('content-type') === 'text/event-stream'
    resolve(isStream ? Response.json({ error: 'Este mensaje ya llegó.' }, { status: 409 }) : c.res.clone())
    setTimeout(() => recentResponses.delete(id), KEEP_MS).unref()
  }
}
