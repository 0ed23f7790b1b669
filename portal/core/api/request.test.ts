import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { failing, fakeServer } from '#tests/support/fakeServer.ts'
import { del, get, path, post, postReadOnly, put } from './call.ts'
import { runCompanySwitch } from './companySwitch.ts'
import { AuthRequired, errorMessage, isOutcomeUnknown, NetworkError, withReason } from './errors.ts'
import { anyResponse } from './responseChecks.ts'
import { confirmCompanyOnce, runUserAction } from './write.ts'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

/** The data or the failure of a request, and how long it took. */
async function outcome(request: Promise<unknown>) {
  const start = Date.now()
  const settled = request.catch((error) => error).then((result) => ({ result, ms: Date.now() - start }))
  await vi.runAllTimersAsync()
  return settled
}

const offline = () => Promise.reject(new TypeError('Failed to fetch'))

test('a read rides out a restart of the server', async () => {
  const requests = fakeServer({ 'GET /api/x': () => (requests.length <= 3 ? failing(503)() : { total: 1 }) })
  expect(await outcome(get(path`/x`, anyResponse))).toEqual({ result: { total: 1 }, ms: 6000 })
})

test('a read gives up after 30 seconds, a deletion after 13 attempts, a POST or a typed secret at once', async () => {
  const requests = fakeServer({
    'GET /api/x': offline,
    'DELETE /api/x': offline,
    'POST /api/x': offline,
    'PUT /api/x': offline,
  })
  expect(await outcome(get(path`/x`, anyResponse))).toEqual({
    result: new Error('La consulta está tardando demasiado. Volvé a intentar.'),
    ms: 30_000,
  })
  expect(await outcome(del(path`/x`))).toEqual({ result: expect.any(NetworkError), ms: 42_000 })
  const atOnce = { result: expect.any(NetworkError), ms: 0 }
  expect(await outcome(post(path`/x`))).toEqual(atOnce)
  expect(await outcome(put(path`/x`, {}, { hasSecret: true }))).toEqual(atOnce)
  expect(requests.filter(({ method }) => method === 'DELETE')).toHaveLength(13)
})

test('what waits for the writes under way also waits for their next attempt and the next write, but not for a lost answer', async () => {
  fakeServer({ 'POST /api/x': () => new Promise((resolve) => setTimeout(resolve, 2000, {})) })
  void post(path`/x`).then(() => post(path`/x`))
  expect((await outcome(runCompanySwitch(async () => {}))).ms).toBeGreaterThanOrEqual(4000)

  const requests = fakeServer({ 'DELETE /api/x': () => (requests.length <= 5 ? failing(503)() : {}) })
  void del(path`/x`)
  expect((await outcome(runCompanySwitch(async () => requests.length))).result).toBe(6)

  fakeServer({ 'POST /api/x': () => new Promise(() => {}) })
  void post(path`/x`)
  expect((await outcome(runCompanySwitch(async () => {}))).ms).toBeLessThan(11_000)
})

test('what began in one company is not sent in the next, be it read first or repeated', async () => {
  const after = (ms: number, response: () => Response) => () =>
    new Promise((send) => setTimeout(() => send(response()), ms))
  const requests = fakeServer({
    'GET /api/x': after(12_000, () => Response.json({})),
    'PUT /api/x': after(15_000, failing(504)),
  })
  const afterSlowGet = runUserAction(() => get(path`/x`, anyResponse).then(() => post(path`/x`)))
  const repeated = runUserAction(() => put(path`/x`))
  void runCompanySwitch(async () => {})
  const ends = await outcome(Promise.allSettled([afterSlowGet, repeated]))
  expect(ends.result).toMatchObject([
    { reason: { message: expect.stringMatching(/^La empresa cambió/) } },
    { reason: { repeatRisk: 'none' } },
  ])
  expect(requests.map(({ method }) => method)).toEqual(['GET', 'PUT'])
})

test('what was asked about in one company is not sent in the next, whatever is being saved there', async () => {
  const later = () => new Promise((resolve) => setTimeout(resolve, 15_000, {}))
  const requests = fakeServer({ 'GET /api/x': later, 'POST /api/y': later })
  const confirmed = runUserAction(async () => {
    const confirmCompany = await confirmCompanyOnce(async () => true)
    await get(path`/x`, anyResponse)
    return post(path`/x`, {}, { confirmCompany })
  })
  void runCompanySwitch(async () => {}).then(() => runUserAction(() => post(path`/y`)))
  expect((await outcome(confirmed)).result).toMatchObject({ message: expect.stringMatching(/^La empresa cambió/) })
  expect(requests.map(({ path }) => path)).toEqual(['/api/x', '/api/y'])
})

test('an abort between two attempts ends the request with its reason', async () => {
  const requests = fakeServer({ 'GET /api/x': failing(502) })
  const controller = new AbortController()
  setTimeout(() => controller.abort('left'), 500)
  expect(await outcome(get(path`/x`, anyResponse, controller.signal))).toEqual({ result: 'left', ms: 500 })
  expect(requests).toHaveLength(1)
})

const brokenOff = () => new Response(new ReadableStream({ pull: (body) => body.error(new TypeError('terminated')) }))

test.each([
  [
    'a gateway failure',
    failing(503),
    { status: 503, message: 'Estamos actualizando BRIVOK. Probá de nuevo en unos segundos.' },
  ],
  ['a gateway failure with a text', failing(502, 'ARCA no responde'), { status: 502, message: 'ARCA no responde' }],
  ['a refusal without a text', failing(409), { status: 409, message: 'HTTP 409' }],
  ['a success that holds an error', { error: 'Sin saldo' }, { status: 200, message: 'Sin saldo' }],
  ['a lost session', failing(401, 'x'), { name: 'AuthRequired', status: 401 }],
  ['an answer that breaks off', brokenOff, { name: 'NetworkError' }],
])('%s is a failure', async (_, response, failure) => {
  fakeServer({ 'POST /api/x': response })
  await expect(post(path`/x`)).rejects.toMatchObject(failure)
})

test.each([
  ['a failure of the server', failing(500)],
  ['no answer', offline],
  ["a proxy's page", () => new Response('<html>')],
  ['the beginning of an answer', () => new Response('{"id": 7, "nomb')],
])('after %s nobody knows whether a write was done, unless a look tells', async (_, response) => {
  const requests = fakeServer({ 'POST /api/x': response })
  const outcomeOf = (write: Promise<unknown>) => write.then(() => 'done', isOutcomeUnknown)
  expect(await outcomeOf(post(path`/x`))).toBe(true)
  expect(await outcomeOf(post(path`/x`, {}, { wasApplied: async () => true }))).toBe('done')
  expect(await outcomeOf(post(path`/x`, {}, { wasApplied: async () => false }))).toBe(false)
  expect(await outcomeOf(post(path`/x`, {}, { wasApplied: offline }))).toBe(true)
  expect(await outcomeOf(postReadOnly(path`/x`, {}, anyResponse))).toBe(false)
  expect(requests).toHaveLength(5)
})

test('a deletion that finds nothing is refused, unless an attempt of its own may have deleted it', async () => {
  fakeServer()
  await expect(del(path`/x`)).rejects.toMatchObject({ status: 404 })
  const requests = fakeServer({ 'DELETE /api/x': () => (requests.length === 1 ? offline() : failing(404)()) })
  expect((await outcome(del(path`/x`))).result).toEqual({})
})

test('a record with an error field, and an answer without a body, are data', async () => {
  fakeServer({
    'GET /api/x': { id: 7, error: 'Rechazada' },
    'DELETE /api/x': () => new Response(null, { status: 204 }),
    'POST /api/x': () => new Response('ok'),
  })
  expect(await get(path`/x`, anyResponse)).toEqual({ id: 7, error: 'Rechazada' })
  expect(await del(path`/x`)).toEqual({})
  expect(await post(path`/x`)).toEqual({})
})

test('a wrong password is no lost session', async () => {
  const requests = fakeServer({ 'POST /api/auth/login': failing(401, 'Clave incorrecta') })
  const { result } = await outcome(post(path`/auth/login`, {}))
  expect(result).not.toBeInstanceOf(AuthRequired)
  expect(result).toMatchObject({ status: 401, message: 'Clave incorrecta' })
  expect(Object.fromEntries(requests[0]?.headers ?? [])).toMatchObject({
    'content-type': 'application/json',
    'x-zona-horaria': expect.stringContaining('Buenos_Aires'),
  })
})

test('a chosen file that cannot be read is no English sentence of the browser', () => {
  const failure = new DOMException('The requested file could not be read', 'NotReadableError')
  expect(errorMessage(failure)).toBe('No pudimos leer el archivo. Elegilo de nuevo.')
})

test('a refusal without a text never says only its status, and a restart asks for no second write', async () => {
  fakeServer({ 'POST /api/x': failing(409), 'POST /api/y': failing(503) })
  const error = await post(path`/x`).catch((failure) => failure)
  expect(errorMessage(error, 'No pudimos cargar el stock.')).toBe('No pudimos cargar el stock.')
  expect(errorMessage(error)).toMatch(/^No pudimos .*409\)\.$/)
  expect(withReason('No pudimos cargar el stock.', error)).toBe('No pudimos cargar el stock.')
  expect(errorMessage(await post(path`/y`).catch((failure) => failure))).toMatch(
    /^No recibimos .* antes de repetirla\.$/,
  )
})
