import type { MiddlewareHandler } from 'hono'
import { type Demo, type DemoEnv, stateOf } from './demo.ts'
import { findSession } from './sessions.ts'

/**
 * Connecting and sending the POST again takes three round trips, usually less than half a second. With a scanner, a fast
 * cashier can record two equal sales within a second, and both count.
 */
const REPEAT_LIMIT_MS = 500

type RecentPost = {
  url: string
  body: string
  isAnswered: boolean
  /** Undefined if each request needs its own response. */
  response: Promise<Response | undefined>
}

/** The recent POSTs of a session. Those of users without a session belong to the server. */
const recentPostsOf = stateOf((_: object) => new Set<RecentPost>())

/** Errors, streams and new sessions belong to one request. After a 202, the page sends an equal POST for the next step. */
const isForOneRequest = ({ ok, status, headers }: Response) =>
  !ok || status === 202 || headers.has('set-cookie') || headers.get('content-type')?.startsWith('text/event-stream')

/**
 * If the connection breaks before a response arrives, the browser may send a POST again by itself. Returns the response
 * to the first one, so that a payment is not booked twice.
 */
export const recognizeRepeatedPosts =
  (demo: Demo): MiddlewareHandler<DemoEnv> =>
  async (c, next) => {
    const { method, url } = c.req
    // Only pages send `referer`. The desktop program polls with equal POSTs, and each needs a new response.
    if (method === 'GET' || !c.req.header('referer')) return next()
    const session = findSession(demo, c)
    const recentPosts = recentPostsOf(session ?? demo, demo)
    const type = c.req.header('content-type') ?? ''
    // The type of a form with files contains a random text. It is equal only if the browser repeats the form.
    const body = method !== 'POST' || type.startsWith('multipart/') ? type : await c.req.text()
    const first = method === 'POST' && [...recentPosts].find((post) => post.url === url && post.body === body)
    const firstResponse = first && (await first.response)
    if (firstResponse) return firstResponse.clone()

    // The browser repeats a POST at once. After another write, the user means an equal POST.
    if (session) for (const post of recentPosts) if (post.isAnswered) recentPosts.delete(post)
    if (method !== 'POST') return next()
    const { promise, resolve } = Promise.withResolvers<Response | undefined>()
    const post = { url, body, isAnswered: false, response: promise }
    recentPosts.add(post)
    await next()
    post.isAnswered = true
    const isUnique = isForOneRequest(c.res)
    resolve(isUnique ? undefined : c.res.clone())
    setTimeout(() => recentPosts.delete(post), isUnique ? 0 : REPEAT_LIMIT_MS).unref()
  }
