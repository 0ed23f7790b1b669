import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { isRecord } from '#base/values.ts'
import { fakeServer } from '#tests/support/fakeServer.ts'
import { posApi } from '#workspaces/counter/posApi.ts'
import type { NewSale } from '#workspaces/counter/records.ts'
import { apiClient } from './apiClient.ts'
import { path, post } from './call.ts'
import type { MergedWithNewest } from './concurrentChanges.ts'
import { UnexpectedResponse } from './errors.ts'
import { everyCall } from './everyCall.fixture.ts'
import type { CustomerToSave } from './invoicing/customerRecords.ts'
import { invoicingApi } from './invoicing/invoicingApi.ts'
import { type EntryForm, ledgerApi } from './ledgerApi.ts'
import { createdRecord } from './responseChecks.ts'
import type { EditedAnnouncement } from './systemRecords.ts'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

/** Calls whose response is not checked here: no screen uses it, its query checks it, or the record may be missing. */
const UNCHECKED = [
  'entities',
  'objects',
  'records',
  'counterparties',
  'counterpartiesPending',
  'bankAccounting',
  'diario',
].concat(['pdfMeta', 'catalogs', 'customerRecipient'])

/** Runs every call with the same response, and returns the results of those that only send a GET. */
async function fetchAllWith(response: () => Response) {
  const outcomes: Array<[name: string, data: unknown]> = []
  for (const [name, call] of everyCall) {
    let reads = true
    vi.stubGlobal('fetch', async (_: string, { method = 'GET' }: RequestInit = {}) => {
      reads &&= method === 'GET'
      return response()
    })
    const sent = (async () => call('x'))().catch(() => 'failed')
    await vi.advanceTimersByTimeAsync(90_000)
    const data = await sent
    // Some calls only return a URL and send no request.
    if (reads && typeof data !== 'string' && !UNCHECKED.includes(name)) outcomes.push([name, data])
  }
  return outcomes
}

const isUsable = (data: unknown): boolean =>
  Array.isArray(data) ? data.every(isRecord) : isRecord(data) && Object.values(data).every((part) => part !== null)

test.each([
  ['an empty record', () => Response.json({})],
  ['null', () => Response.json(null)],
  ['a list with an empty row', () => Response.json([null])],
  ["a proxy's page", () => new Response('<html>', { headers: { 'content-type': 'text/html' } })],
  ['an empty body', () => new Response('')],
])('no GET accepts %s as its data', async (_, response) => {
  const accepted = await fetchAllWith(response)
  expect(accepted.filter(([, data]) => !isUsable(data))).toEqual([])
})

test('an empty body does not count as an empty list', async () => {
  fakeServer({ 'GET /api/conectores/apps': () => new Response('') })
  await expect(apiClient.connectedApps()).rejects.toThrow(UnexpectedResponse)
})

test.each<[request: string, write: () => Promise<unknown>, answer?: object]>([
  ['PUT /system/announcements', () => apiClient.saveAnnouncement({} as MergedWithNewest<EditedAnnouncement>)],
  ['POST /ledger/asientos', () => ledgerApi.guardarAsiento('sur', {} as EntryForm)],
  ['POST /pos/ventas', () => posApi.registrarVenta({} as NewSale), { venta: {} }],
  ['POST /invoicing/invoices', () => invoicingApi.draft({ type: 1 })],
  ['POST /invoicing/invoices/7/note', () => invoicingApi.note('7', 'credit')],
  ['POST /invoicing/issuers', () => invoicingApi.saveIssuer({ id: '7' })],
  ['PUT /invoicing/customers/7', () => invoicingApi.saveWorkspace('7', {} as CustomerToSave)],
])(
  '%s rejects a response without the record, which the form needs to continue',
  async (request, write, response = {}) => {
    fakeServer({ [request.replace(' ', ' /api')]: response })
    await expect(write()).rejects.toThrow(UnexpectedResponse)
  },
)

test('the result of a write has a type only if it is checked, and `wasApplied` must then return the same type', async () => {
  fakeServer({ 'POST /api/x': { id: 7 } })
  const check = createdRecord<{ id: number }>
  const results = await Promise.all([
    post(path`/x`, {}, { response: check }),
    // @ts-expect-error: no type without a check
    post<{ id: number }>(path`/x`, {}),
    // @ts-expect-error: `wasApplied` must return the record
    post(path`/x`, {}, { response: check, wasApplied: async () => true }),
  ])
  expect(results).toEqual([{ id: 7 }, { id: 7 }, { id: 7 }])
})
