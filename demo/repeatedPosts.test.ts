import { setImmediate as nextTurn } from 'node:timers/promises'
import { Hono } from 'hono'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { User } from './accounts.ts'
import { createDemo, type DemoEnv } from './demo.ts'
import { recognizeRepeatedPosts } from './repeatedPosts.ts'
import { addSession } from './sessions.ts'

// Otherwise a busy machine could take longer than the time limit between two requests.
beforeEach(() => void vi.useFakeTimers({ toFake: ['setTimeout'] }))
afterEach(() => void vi.useRealTimers())

const PAGE = { referer: 'https://brivok.example/' }

/** Returns a function that sends a request. Each response contains how many requests the server has carried out. */
function startServer() {
  const demo = createDemo({})
  const app = new Hono<DemoEnv>()
  let count = 0
  app.use(recognizeRepeatedPosts(demo))
  app.all('/:kind', async (c) => {
    count += 1
    const text = String(count)
    await nextTurn()
    const responses: Record<string, ResponseInit> = {
      error: { status: 400 },
      begun: { status: 202 },
      stream: { headers: { 'content-type': 'text/event-stream' } },
      signIn: { headers: { 'set-cookie': `session=${text}` } },
    }
    return new Response(text, responses[c.req.param('kind')])
  })
  const newCookie = () => ({ cookie: `brivok_session=${addSession(demo, demo.users[0] as User, { ua: '' }).id}` })
  const session = newCookie()
  return {
    newCookie,
    async send(request: string, headers: Record<string, string> = session) {
      const [method, path = '', body] = request.split(' ')
      return (await app.request(path, { method, body, headers: { ...PAGE, ...headers } })).text()
    },
  }
}

const withBoundary = (boundary: string) => ({ 'content-type': `multipart/form-data; boundary=${boundary}` })

/** The requests of each inner list are sent at once. */
test.each<[string, string[][], string]>([
  ['a POST that is repeated twice', [['POST /pay 5'], ['POST /pay 5'], ['POST /pay 5']], '1 1 1'],
  ['… while the first is still being processed', [['POST /pay 5', 'POST /pay 5', 'POST /pay 5']], '1 1 1'],
  ['two writes that are repeated together', [['POST /pay 5', 'POST /pay 6', 'POST /pay 5', 'POST /pay 6']], '1 2 1 2'],
  ['another amount or address', [['POST /pay 5'], ['POST /pay 6'], ['POST /pay?to=b 6']], '1 2 3'],
  ['an equal POST after another write', [['POST /pay 5'], ['DELETE /pay'], ['POST /pay 5']], '1 2 3'],
  ['a corrected error', [['POST /error 5'], ['POST /error 5']], '1 2'],
  ['two steps of one action', [['POST /begun 5'], ['POST /begun 5']], '1 2'],
  ['an answer that is streamed', [['POST /stream 5'], ['POST /stream 5']], '1 2'],
  ['two sign-ins with the same words', [['POST /signIn 5', 'POST /signIn 5']], '1 2'],
  ['equal PUTs', [['PUT /pay 5'], ['PUT /pay 5']], '1 2'],
])('%s: %j get the responses %s', async (_, steps, expected) => {
  const { send } = startServer()
  const responses: string[] = []
  for (const requests of steps) responses.push(...(await Promise.all(requests.map((request) => send(request)))))
  expect(responses.join(' ')).toBe(expected)
})

test('an equal POST is carried out if it comes later, from another session, from a program or with a new form', async () => {
  const { send, newCookie } = startServer()
  const responses = [await send('POST /pay 5')]
  vi.advanceTimersByTime(499)
  responses.push(await send('POST /pay 5'))
  vi.advanceTimersByTime(1)
  responses.push(await send('POST /pay 5'))
  const senders: Array<Record<string, string>> = [newCookie(), {}, {}, { referer: '' }]
  for (const headers of [...senders, withBoundary('a'), withBoundary('a'), withBoundary('b')])
    responses.push(await send('POST /pay 5', headers))
  expect(responses.join(' ')).toBe('1 1 2 3 4 4 5 6 6 7')
})
