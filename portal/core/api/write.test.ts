import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { isOutcomeUnknown } from './errors.ts'
import { everyCall } from './everyCall.fixture.ts'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

/** They change nothing, or open what is empty until it is used: another try is always right. */
const REPEATABLE = [
  ...['login', 'twoFactorChallenge', 'twoFactorEnrollStart', 'createConversation', 'createSecureConnection'],
  ...['startMail', 'startDrive', 'startFigma', 'outgoingMailStart', 'start'],
  ...['connectServiceEmailGoogle', 'connectInboxGoogle', 'detectSecureConnectionFingerprint', 'testMcpServer'],
  ...['exportSection', 'exportFigma', 'exportBanks', 'personalMailDetail', 'whatsappLink'],
  ...[
    'outgoingMailDetectSignature',
    'outgoingMailAttachInvoice',
    'lookupCustomer',
    'companyPreview',
    'companyDiscover',
  ],
  // Whoever calls them looks where the session is.
  ...['selectCompany', 'estudioCambiar'],
  // Until they are confirmed.
  ...['sendWidget', 'importObjRows', 'scan'],
]

/** The failure of each call that sends a write, by name. */
async function writeErrorsWith(response: () => Response | Promise<never>) {
  const failures: Array<[name: string, failure: unknown]> = []
  for (const [name, call] of everyCall) {
    let writes = false
    vi.stubGlobal('fetch', async (_: string, { method = 'GET' }: RequestInit = {}) => {
      writes ||= method !== 'GET'
      return response()
    })
    const failure = (async () => call({}, {}, {}))().then(
      () => 'told as done',
      (error: unknown) => error,
    )
    await vi.advanceTimersByTimeAsync(60_000)
    if (writes) failures.push([name, await failure])
  }
  return failures
}

test.each([
  ['a failure of the server', () => new Response(null, { status: 500 })],
  ['no answer', () => Promise.reject(new TypeError('Failed to fetch'))],
  ["a proxy's page", () => new Response('<html>')],
  ['the beginning of an answer', () => new Response('{"id": 7, "nomb')],
])('after %s every write says that it may have been done', async (_, response) => {
  const failures = await writeErrorsWith(response)
  expect(failures.length).toBeGreaterThan(200)
  const plain = failures.filter(([name, failure]) => !REPEATABLE.includes(name) && !isOutcomeUnknown(failure))
  expect(plain.map(([name]) => name)).toEqual([])
})
