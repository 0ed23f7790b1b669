import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { isRecord } from '#base/values.ts'
import { everyCall } from './everyCall.fixture.ts'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

/** No screen reads these, the query of each view knows its own record, or there may be none. */
const UNREAD = [
  'entities',
  'objects',
  'records',
  'counterparties',
  'counterpartiesPending',
  'bankAccounting',
  'diario',
].concat(['pdfMeta', 'catalogs', 'customerRecipient'])

/** Each call that sends a GET, under the answer that it would get. */
async function readWith(answer: () => Response) {
  const outcomes: Array<[name: string, data: unknown]> = []
  for (const [name, call] of everyCall) {
    let reads = true
    vi.stubGlobal('fetch', async (_: string, { method = 'GET' }: RequestInit = {}) => {
      reads &&= method === 'GET'
      return answer()
    })
    const sent = (async () => call('x'))().catch(() => 'failed')
    await vi.advanceTimersByTimeAsync(90_000)
    const data = await sent
    // Some give an address, and ask for nothing.
    if (reads && typeof data !== 'string' && !UNREAD.includes(name)) outcomes.push([name, data])
  }
  return outcomes
}

const isUsable = (data: unknown): boolean =>
  Array.isArray(data) ? data.every(isRecord) : isRecord(data) && Object.values(data).every((part) => part !== null)

test.each([
  ['an empty record', () => Response.json({})],
  ['null', () => Response.json(null)],
  ['a list with nothing in its row', () => Response.json([null])],
  ["a proxy's page", () => new Response('<html>', { headers: { 'content-type': 'text/html' } })],
  ['an empty body', () => new Response('')],
])('no reading takes %s for its data', async (_, answer) => {
  const taken = await readWith(answer)
  expect(taken.filter(([, data]) => !isUsable(data))).toEqual([])
})
