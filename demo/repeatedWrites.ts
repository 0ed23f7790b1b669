import type { MiddlewareHandler } from 'hono'
import { type Demo, type DemoEnv, stateOf } from './demo.ts'
import { findSession } from './sessions.ts'

/** It can take minutes until a browser notices that a connection is broken. */
const KEEP_MS = 10 * 60_000

/** The responses to the recent writes of a session, by key. All users without a session share one list. */
const recentResponsesOf = stateOf((_: object) => new Map<string, Promise<Response>>())

/**
 * If the connection breaks before a response arrives, the browser may send a write again by itself, with the same key.
 * Returns the response to the first one, so that a payment is not booked twice.
 */
export const recognizeRepeatedWrites =
  (demo: Demo): MiddlewareHandler<DemoEnv> =>
  async (c, next) => {
    const key = c.req.header('idempotency-key')
    if (!key) return next()
    // Wait for the whole body. If the connection breaks during an upload, only the repetition counts.
    await c.req.raw.clone().arrayBuffer()
    const recentResponses = recentResponsesOf(findSession(demo, c) ?? demo, demo)
    const first = recentResponses.get(key)
    if (first) return (await first).clone()
    const { promise, resolve } = Promise.withResolvers<Response>()
    recentResponses.set(key, promise)
    await next()
    // A copy of a streamed answer would keep its connection open after the user has left. After a 409, the portal fetches
    // the answer itself.
    const isStream = c.res.headers.get('content-type') === 'text/event-stream'
    resolve(isStream ? Response.json({ error: 'Este mensaje ya llegó.' }, { status: 409 }) : c.res.clone())
    setTimeout(() => recentResponses.delete(key), KEEP_MS).unref()
  }
