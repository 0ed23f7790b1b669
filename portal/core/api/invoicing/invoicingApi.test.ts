import { afterEach, expect, test, vi } from 'vitest'
import { errorResponse, fakeServer } from '#tests/support/fakeServer.ts'
import { AuthRequired, NetworkError, UnexpectedResponse } from '../errors.ts'
import { invoicingApi } from './invoicingApi.ts'

afterEach(() => vi.useRealTimers())

test.each<[string, () => Promise<unknown>, unknown?]>([
  [
    'POST /invoices/a%2Fb/emit',
    () => invoicingApi.emit({ id: 'a/b', version: 3 }, ''),
    { version: 3, confirmed: true },
  ],
  ['POST /invoices', () => invoicingApi.draft({ type: 1 }), { type: 1 }],
  ['PUT /invoices/7', () => invoicingApi.draft({ id: '7' }), { id: '7' }],
  ['GET /cycles/c?exceptions=false&page=1', () => invoicingApi.cycle('c')],
  ['GET /aging', () => invoicingApi.aging()],
  ['GET /customers?q=&active=all', () => invoicingApi.customers({ q: '', active: 'all' })],
  ['DELETE /invoices/7/payments/2', () => invoicingApi.voidPayment('7', '2')],
])('%s', async (expected, call, body) => {
  const requests = fakeServer()
  await call().catch(() => {})
  const sent = requests.map(({ method, path, query, headers, body }) => [
    `${method} ${path.replace('/api/invoicing', '')}${query.size ? `?${query}` : ''}`,
    [...headers.keys()],
    body,
  ])
  const writeHeaders = body ? ['content-type', 'idempotency-key'] : ['idempotency-key']
  expect(sent).toEqual([[expected, expected.startsWith('GET') ? [] : writeHeaders, body]])
})

test.each([
  [errorResponse(400, 'Falta el emisor.'), { status: 400, message: 'Falta el emisor.' }],
  [errorResponse(503), { status: 503, message: 'No pudimos completar la operación.' }],
  [() => new Response('<html>'), expect.any(UnexpectedResponse)],
  [() => new Response(''), expect.any(UnexpectedResponse)],
  [errorResponse(401), expect.any(AuthRequired)],
  [() => Promise.reject(new TypeError('offline')), expect.any(NetworkError)],
])('an error is reported at once, without a retry (%#)', async (response, error) => {
  const requests = fakeServer({ 'GET /api/invoicing/setup': response })
  await expect(invoicingApi.setup()).rejects.toMatchObject(error)
  expect(requests).toHaveLength(1)
})

test('a successful response with an error field is data', async () => {
  const [invoice, row] = [
    { id: '7', error: 'CUIT inactivo', items: [], taxes: [] },
    { error: 'Falta el precio', items: [], taxes: [] },
  ]
  fakeServer({ 'GET /api/invoicing/invoices/7': invoice, 'GET /api/invoicing/imports/b/rows/2': row })
  expect([await invoicingApi.get('7'), await invoicingApi.importRow('b', 2)]).toEqual([invoice, row])
})

test('an empty response is valid for a write, but not for a search', async () => {
  const emptyResponse = () => new Response(null, { status: 204 })
  fakeServer({
    'POST /api/invoicing/invoices/7/review': emptyResponse,
    'POST /api/invoicing/customers/lookup': emptyResponse,
  })
  await invoicingApi.review('7')
  await expect(invoicingApi.lookupCustomer('30')).rejects.toThrow(UnexpectedResponse)
})

test('a GET fails after a minute, a write has no time limit', async () => {
  vi.useFakeTimers()
  const respondAfter = (seconds: number) => () =>
    new Promise((resolve) => setTimeout(resolve, seconds * 1000, { connected: true }))
  fakeServer({
    'GET /api/invoicing/mail': respondAfter(59),
    'GET /api/invoicing/overview': respondAfter(61),
    'POST /api/invoicing/invoices/7/review': respondAfter(120),
  })
  const outcomes = Promise.allSettled([invoicingApi.mailStatus(), invoicingApi.overview(), invoicingApi.review('7')])
  await vi.advanceTimersByTimeAsync(120_000)
  expect(await outcomes).toMatchObject([
    { value: { connected: true } },
    { reason: { message: expect.stringContaining('tardando demasiado') } },
    { value: { connected: true } },
  ])
})

test("without the combined list, our own invoices are listed, or ARCA's vouchers if there are none", async () => {
  const voucher = { empresa: 'sur', tipo: 1, comprobante: '1-9', documento: '30', totalCentavos: 500 }
  const requests = fakeServer({
    'GET /api/invoicing/invoices': ({ query }) =>
      query.get('q') ? { items: [{ id: '7' }], total: 1, pages: 1 } : { items: [], total: 0, pages: 0 },
    'GET /api/invoicing/arca/vouchers': { filas: [voucher], total: 31, pagina: 1 },
  })
  const fetchList = (q: string, state: string) => invoicingApi.billingList({ q, state, page: 1 })
  expect(await fetchList('sur', '')).toMatchObject({ total: 1, rows: [{ source: 'brivok', invoice: { id: '7' } }] })
  expect((await fetchList('', 'draft')).rows).toEqual([])
  expect(await fetchList('', 'issued')).toMatchObject({
    pages: 2,
    rows: [{ reference: 'sur-1-1-9-30', totalCents: 500 }],
  })
  expect(requests.flatMap(({ query }) => query.get('sentido') ?? [])).toEqual(['emitidos'])
})

test.each([errorResponse(500), () => ({ ok: true })])(
  'if the combined list exists but fails, there is no fallback (%#)',
  async (response) => {
    fakeServer({ 'GET /api/invoicing/billing-vouchers': response })
    await expect(invoicingApi.billingList({ q: '', state: '', page: 1 })).rejects.toThrow(
      'No pudimos cargar los comprobantes.',
    )
  },
)
