import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { errorResponse, fakeServer } from '#tests/support/fakeServer.ts'
import { del, get, patch, path, post, postReadOnly, put } from './call.ts'
import { runCompanySwitch } from './companySwitch.ts'
import { assertUnchanged } from './concurrentChanges.ts'
import { conversationCalls } from './conversations.ts'
import { AuthRequired, addErrorReason, errorMessage, isOutcomeUnknown, NetworkError } from './errors.ts'
import type { RequestPath } from './path.ts'
import { anyResponse } from './responseChecks.ts'
import { confirmCompanyOnce, runUserAction } from './write.ts'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

/** Resolves to the data or the error of a request, and to the time it took. */
async function outcome(request: Promise<unknown>) {
  const start = Date.now()
  const settled = request.catch((error) => error).then((result) => ({ result, ms: Date.now() - start }))
  await vi.runAllTimersAsync()
  return settled
}

const offline = () => Promise.reject(new TypeError('Failed to fetch'))

test('a GET is retried while the server restarts', async () => {
  const requests = fakeServer({ 'GET /api/x': () => (requests.length <= 3 ? errorResponse(503)() : { total: 1 }) })
  expect(await outcome(get(path`/x`, anyResponse))).toEqual({ result: { total: 1 }, ms: 6000 })
})

test('a GET fails after 30 seconds, a DELETE after 13 attempts, a POST after the first', async () => {
  const requests = fakeServer({
    'GET /api/x': offline,
    'DELETE /api/x': offline,
    'POST /api/x': offline,
  })
  expect(await outcome(get(path`/x`, anyResponse))).toEqual({
    result: new Error('La consulta está tardando demasiado. Volvé a intentar.'),
    ms: 30_000,
  })
  expect(await outcome(del(path`/x`))).toEqual({ result: expect.any(NetworkError), ms: 42_000 })
  expect(await outcome(post(path`/x`))).toEqual({ result: expect.any(NetworkError), ms: 0 })
  const keys = requests.flatMap(({ method, headers }) => (method === 'DELETE' ? headers.get('idempotency-key') : []))
  expect(keys).toHaveLength(13)
  // With one key for all attempts, the server would return the error of the first.
  expect(new Set(keys).size).toBe(13)
})

test('a company switch waits for running writes, their retries and the writes that follow, but not for a lost response', async () => {
  fakeServer({ 'POST /api/x': () => new Promise((resolve) => setTimeout(resolve, 2000, {})) })
  void post(path`/x`).then(() => post(path`/x`))
  expect((await outcome(runCompanySwitch(async () => {}))).ms).toBeGreaterThanOrEqual(4000)

  const requests = fakeServer({ 'DELETE /api/x': () => (requests.length <= 5 ? errorResponse(503)() : {}) })
  void del(path`/x`)
  expect((await outcome(runCompanySwitch(async () => requests.length))).result).toBe(6)

  fakeServer({ 'POST /api/x': () => new Promise(() => {}) })
  void post(path`/x`)
  expect((await outcome(runCompanySwitch(async () => {}))).ms).toBeLessThan(11_000)
})

test('a write that began in one company is not sent in the next, neither after a slow GET nor as a retry', async () => {
  const respondAfter = (ms: number, response: () => Response) => () =>
    new Promise((send) => setTimeout(() => send(response()), ms))
  const requests = fakeServer({
    'GET /api/x': respondAfter(12_000, () => Response.json({})),
    'PUT /api/x': respondAfter(15_000, errorResponse(504)),
  })
  const afterSlowGet = runUserAction(() => get(path`/x`, anyResponse).then(() => post(path`/x`)))
  const repeated = runUserAction(() => put(path`/x`))
  void runCompanySwitch(async () => {})
  const ends = await outcome(Promise.allSettled([afterSlowGet, repeated]))
  expect(ends.result).toMatchObject([
    { reason: { message: expect.stringMatching(/^Cambiaste de empresa/) } },
    { reason: { repeatRisk: 'none' } },
  ])
  expect(requests.map(({ method }) => method)).toEqual(['GET', 'PUT'])
})

test('a write that the user confirmed for one company is not sent in the next, even while another write runs there', async () => {
  const respondLate = () => new Promise((resolve) => setTimeout(resolve, 15_000, {}))
  const requests = fakeServer({ 'GET /api/x': respondLate, 'POST /api/y': respondLate })
  const confirmed = runUserAction(async () => {
    const confirmCompany = await confirmCompanyOnce(async () => true)
    await get(path`/x`, anyResponse)
    return post(path`/x`, {}, { confirmCompany })
  })
  void runCompanySwitch(async () => {}).then(() => runUserAction(() => post(path`/y`)))
  expect((await outcome(confirmed)).result).toMatchObject({ message: expect.stringMatching(/^Cambiaste de empresa/) })
  expect(requests.map(({ path }) => path)).toEqual(['/api/x', '/api/y'])
})

test('a company switch waits for an action that first fetches data; if that takes too long, nothing is sent, even while another action runs', async () => {
  const respondAfter = (ms: number) => () => new Promise((resolve) => setTimeout(resolve, ms, {}))
  const requests = fakeServer({
    'GET /api/x': respondAfter(5000),
    'GET /api/slow': respondAfter(15_000),
    'GET /api/next': respondAfter(15_000),
    'POST /api/x': {},
    'POST /api/next': {},
  })
  const save = (record: RequestPath) => runUserAction(() => get(record, anyResponse).then(() => post(record)))
  void save(path`/x`)
  const tooSlow = save(path`/slow`)
  void runCompanySwitch(async () => {}).then(() => save(path`/next`))
  expect((await outcome(tooSlow)).result).toMatchObject({ message: expect.stringMatching(/^Cambiaste de empresa/) })
  expect(requests.map(({ method, path }) => `${method} ${path.slice(5)}`)).toEqual([
    ...['GET x', 'GET slow', 'POST x'],
    ...['GET next', 'POST next'],
  ])
})

test('if the newest data arrives only after a company switch, the user is not told that a record has changed', async () => {
  fakeServer({ 'GET /api/x': () => new Promise((resolve) => setTimeout(resolve, 15_000, { total: 2 })) })
  const save = runUserAction(async () => assertUnchanged(await get(path`/x`, anyResponse), { total: 1 }))
  void runCompanySwitch(async () => {})
  expect((await outcome(save)).result).toMatchObject({ message: expect.stringMatching(/^Cambiaste de empresa/) })
})

test('a company switch does not wait for the data that the screen refetches after the previous switch', async () => {
  fakeServer({ 'GET /api/x': () => new Promise((resolve) => setTimeout(resolve, 8000, {})) })
  const switchCompany = () => runUserAction(() => runCompanySwitch(async () => void get(path`/x`, anyResponse)))
  expect((await outcome(switchCompany().then(switchCompany))).ms).toBeLessThan(1000)
})

test('a request that is aborted between two attempts rejects with the reason of the abort', async () => {
  const requests = fakeServer({ 'GET /api/x': errorResponse(502) })
  const controller = new AbortController()
  setTimeout(() => controller.abort('left'), 500)
  expect(await outcome(get(path`/x`, anyResponse, controller.signal))).toEqual({ result: 'left', ms: 500 })
  expect(requests).toHaveLength(1)
})

const brokenOff = () => new Response(new ReadableStream({ pull: (body) => body.error(new TypeError('terminated')) }))

test.each([
  [
    'a gateway failure',
    errorResponse(503),
    { status: 503, message: 'Estamos actualizando BRIVOK. Probá de nuevo en unos segundos.' },
  ],
  [
    'a gateway failure with a text',
    errorResponse(502, 'ARCA no responde'),
    { status: 502, message: 'ARCA no responde' },
  ],
  ['an error response without a text', errorResponse(409), { status: 409, message: 'HTTP 409' }],
  ['a successful status with an error field', { error: 'Sin saldo' }, { status: 200, message: 'Sin saldo' }],
  ['a lost session', errorResponse(401, 'x'), { name: 'AuthRequired', status: 401 }],
  ['a response that breaks off', brokenOff, { name: 'NetworkError' }],
  [
    'no response in the desktop program',
    () => Response.json({ error: 'Volvé a intentar.', unreachable: true }, { status: 503 }),
    { name: 'NetworkError' },
  ],
])('%s is an error', async (_, response, failure) => {
  fakeServer({ 'POST /api/x': response })
  await expect(post(path`/x`)).rejects.toMatchObject(failure)
})

test.each([
  ['a server error', errorResponse(500)],
  ['no response', offline],
  ["a proxy's page", () => new Response('<html>')],
  ['an incomplete response', () => new Response('{"id": 7, "nomb')],
  // The server may still be working, so the write may be done later.
  ["a proxy's timeout", errorResponse(504), true],
])(
  'after %s the outcome of a write is unknown, unless `wasApplied` finds out',
  async (_, response, mayBeLate = false) => {
    const requests = fakeServer({ 'POST /api/x': response })
    const outcomeOf = (write: Promise<unknown>) => write.then(() => 'done', isOutcomeUnknown)
    expect(await outcomeOf(post(path`/x`))).toBe(true)
    expect(await outcomeOf(post(path`/x`, {}, { wasApplied: async () => true }))).toBe('done')
    expect(await outcomeOf(post(path`/x`, {}, { wasApplied: async () => false }))).toBe(mayBeLate)
    expect(await outcomeOf(post(path`/x`, {}, { wasApplied: offline }))).toBe(true)
    expect(await outcomeOf(postReadOnly(path`/x`, {}, anyResponse))).toBe(false)
    expect(requests).toHaveLength(5)
  },
)

test('if the server says why it refused a write that can be repeated without harm, the user reads only that', async () => {
  fakeServer({ 'PUT /api/x': errorResponse(500, 'Ese nombre ya lo usa otra empresa.') })
  expect(errorMessage(await put(path`/x`).catch((failure) => failure))).toBe('Ese nombre ya lo usa otra empresa.')
})

test("after a proxy's timeout, a write that can be repeated without harm counts as not done", async () => {
  fakeServer({ 'POST /api/conversations': errorResponse(504), 'PATCH /api/x': errorResponse(504) })
  for (const write of [conversationCalls.createConversation(), patch(path`/x`, {}, { wasApplied: async () => false })])
    expect(await write.catch(isOutcomeUnknown)).toBe(false)
})

test('a DELETE that gets a 404 fails, unless its own earlier attempt may have deleted the record', async () => {
  fakeServer()
  await expect(del(path`/x`)).rejects.toMatchObject({ status: 404 })
  const requests = fakeServer({ 'DELETE /api/x': () => (requests.length === 1 ? offline() : errorResponse(404)()) })
  expect((await outcome(del(path`/x`))).result).toEqual({})
})

test('a record with an error field and a response without a body are data', async () => {
  fakeServer({
    'GET /api/x': { id: 7, error: 'Rechazada' },
    'DELETE /api/x': () => new Response(null, { status: 204 }),
    'POST /api/x': () => new Response('ok'),
  })
  expect(await get(path`/x`, anyResponse)).toEqual({ id: 7, error: 'Rechazada' })
  expect(await del(path`/x`)).toEqual({})
  expect(await post(path`/x`)).toEqual({})
})

test('a wrong password does not count as a lost session', async () => {
  const requests = fakeServer({ 'POST /api/auth/login': errorResponse(401, 'Clave incorrecta') })
  const { result } = await outcome(post(path`/auth/login`, {}))
  expect(result).not.toBeInstanceOf(AuthRequired)
  expect(result).toMatchObject({ status: 401, message: 'Clave incorrecta' })
  expect(Object.fromEntries(requests[0]?.headers ?? [])).toMatchObject({
    'content-type': 'application/json',
    'x-zona-horaria': expect.stringContaining('Buenos_Aires'),
  })
})

test("a chosen file that cannot be read shows our own message instead of the browser's English one", () => {
  const failure = new DOMException('The requested file could not be read', 'NotReadableError')
  expect(errorMessage(failure)).toBe('No pudimos leer el archivo. Elegilo de nuevo.')
})

test('an error response without a text shows more than its status, and a restart does not suggest repeating a write', async () => {
  fakeServer({ 'POST /api/x': errorResponse(409), 'POST /api/y': errorResponse(503) })
  const error = await post(path`/x`).catch((failure) => failure)
  expect(errorMessage(error, 'No pudimos cargar el stock.')).toBe('No pudimos cargar el stock.')
  expect(errorMessage(error)).toMatch(/^No pudimos .*409\)\.$/)
  expect(addErrorReason('No pudimos cargar el stock.', error)).toBe('No pudimos cargar el stock.')
  expect(errorMessage(await post(path`/y`).catch((failure) => failure))).toMatch(
    /^No recibimos .* para no hacerlo dos veces\.$/,
  )
})
