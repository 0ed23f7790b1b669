import { createHash } from 'node:crypto'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { computeSignInCode } from '#core/computeSignInCode.ts'
import { STEP_LIMIT_MS } from '#tests/support/timeouts.ts'
import { createBrowserAuth } from './auth.ts'
import type { RemoteRequest } from './session-fetch.ts'

type Reply = [status: number, body: object] | 'hangs' | 'unreachable'

const WAITING: Reply = [202, {}]
const CONFIRMED: Reply = [200, { ok: true }]
const OFFER = { available: true, poll: true, public_callback: true }

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

/** Each endpoint returns its replies in order, and then repeats the last one. */
function program(script: { offer?: Reply[]; poll?: Reply[]; session?: Reply[] } = {}) {
  const replies = {
    offer: [[200, OFFER]],
    poll: [WAITING],
    session: [[200, { user: {} }]],
    ...script,
  } satisfies typeof script
  const requested: string[] = []
  const bodies: unknown[] = []
  async function fetchRemote(url: string, { signal, body }: RemoteRequest = {}) {
    const endpoint = url.endsWith('/poll') ? 'poll' : url.endsWith('/desktop/status') ? 'offer' : 'session'
    requested.push(endpoint)
    bodies.push(body)
    const queue: Reply[] = replies[endpoint]
    const reply = queue.length > 1 ? queue.shift() : queue[0]
    if (Array.isArray(reply)) return Response.json(reply[1], { status: reply[0] })
    if (reply === 'hangs') await new Promise((resolve) => signal?.addEventListener('abort', resolve))
    throw new Error('net::ERR_FAILED')
  }
  const tools = { openBrowser: vi.fn(async (_url: string) => {}), onSuccess: vi.fn(async () => {}) }
  const auth = createBrowserAuth({ serverUrl: 'https://brivok.test', fetchRemote, ...tools })

  function begin() {
    const flow = { outcome: 'waiting', code: '' }
    const showCode = (code: string) => Object.assign(flow, { code })
    auth.begin(showCode).then(
      () => Object.assign(flow, { outcome: 'signed in' }),
      (error: Error) => Object.assign(flow, { outcome: error.message }),
    )
    return flow
  }
  /** The code's digest is computed in another thread, which fake timers cannot speed up. */
  async function open() {
    const flow = begin()
    await vi.waitUntil(() => flow.code || flow.outcome !== 'waiting', STEP_LIMIT_MS)
    return flow
  }
  return { ...tools, requested, bodies, begin, open, cancel: auth.cancel }
}

test('the browser receives the challenge, the server its verifier, and the user the matching code', async () => {
  const { open, openBrowser, onSuccess, requested, bodies } = program({ poll: [WAITING, WAITING, CONFIRMED] })
  const flow = await open()
  await vi.advanceTimersByTimeAsync(4500)

  expect([flow.outcome, requested, onSuccess.mock.calls.length]).toEqual([
    'signed in',
    ['offer', 'poll', 'poll', 'poll', 'session'],
    1,
  ])
  const { code_verifier, redirect_uri } = JSON.parse(String(bodies[1]))
  const code_challenge = createHash('sha256').update(code_verifier).digest('base64url')
  const page = new URL(openBrowser.mock.calls[0]?.[0] ?? '')
  expect([page.origin + page.pathname, redirect_uri]).toEqual([
    'https://brivok.test/desktop-login',
    'https://brivok.test/auth/callback',
  ])
  expect(Object.fromEntries(page.searchParams)).toEqual({
    redirect_uri,
    state: expect.stringMatching(/^[\w-]{43}$/),
    code_challenge,
    return_mode: 'poll',
  })
  expect(page.href).not.toContain(code_verifier)
  expect(flow.code).toBe(await computeSignInCode(code_challenge))
  expect(vi.getTimerCount()).toBe(0)
})

test('a hanging request is repeated, but an accepted verifier is never sent again', async () => {
  const { open, requested } = program({ poll: ['hangs', CONFIRMED], session: ['hangs', [200, { user: {} }]] })
  const flow = await open()
  await vi.advanceTimersByTimeAsync(20_500)
  expect([flow.outcome, requested]).toEqual(['signed in', ['offer', 'poll', 'poll', 'session', 'session']])
})

test.each<[Parameters<typeof program>[0], string]>([
  [{ offer: [[200, { ...OFFER, poll: false }]] }, 'todavía no está disponible'],
  [{ offer: ['unreachable'] }, 'todavía no está disponible'],
  [{ poll: ['unreachable'] }, 'No pudimos completar'],
  [{ poll: [[400, { ok: true }]] }, 'No pudimos completar'],
  [{ poll: [[200, {}]] }, 'No pudimos completar'],
  [{ poll: [CONFIRMED], session: [[200, { user: null }]] }, 'No pudimos completar'],
  [{ poll: ['hangs'] }, 'El ingreso venció'],
])('with the responses %j the user sees "%s"', async (script, failure) => {
  const { open, onSuccess } = program(script)
  const flow = await open()
  await vi.advanceTimersByTimeAsync(600_000)
  expect(flow.outcome).toContain(failure)
  expect(onSuccess).not.toHaveBeenCalled()
})

test('if the browser does not open, the sign-in ends', async () => {
  const { open, openBrowser, requested } = program()
  openBrowser.mockRejectedValue(new Error('no default browser'))
  const flow = await open()
  await vi.advanceTimersByTimeAsync(5000)
  expect([flow.outcome, requested]).toEqual([expect.stringContaining('No pudimos abrir el navegador'), ['offer']])
})

test('a double click starts one sign-in, a later click replaces it, and cancelling stops the polling', async () => {
  const { open, begin, cancel, requested } = program()
  const opening = open()
  const hasty = begin()
  const first = await opening
  await vi.advanceTimersByTimeAsync(1000)
  expect([first.outcome, hasty.outcome]).toEqual(['waiting', expect.stringContaining('ya se está abriendo')])

  const second = await open()
  expect(second.code).not.toBe(first.code)
  cancel()
  requested.length = 0
  await vi.advanceTimersByTimeAsync(10_000)
  const cancelled = 'Cancelaste el ingreso. Podés volver a intentarlo.'
  expect([first.outcome, second.outcome, requested]).toEqual([cancelled, cancelled, []])
})

test('a sign-in that is cancelled before the server responds opens no browser', async () => {
  const { begin, cancel, openBrowser } = program()
  const flow = begin()
  cancel()
  await vi.advanceTimersByTimeAsync(1000)
  expect([flow.outcome, flow.code, openBrowser.mock.calls]).toEqual([expect.stringContaining('Cancelaste'), '', []])
})
