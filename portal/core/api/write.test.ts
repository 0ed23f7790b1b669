import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { isOutcomeUnknown } from './errors.ts'
import { everyCall } from './everyCall.fixture.ts'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

/** Calls that are always safe to repeat: they change nothing, or create something that is empty until it is used. */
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
  // Their callers check which company is chosen now.
  ...['selectCompany', 'estudioCambiar'],
  // They change nothing until the user confirms them.
  ...['sendWidget', 'importObjRows', 'scan'],
]

/** Runs every call with the same response, and returns the errors of those that send a write, by name. */
async function writeErrorsWith(response: () => Response | Promise<never>) {
  const failures: Array<[name: string, failure: unknown]> = []
  for (const [name, call] of everyCall) {
    let writes = false
    vi.stubGlobal('fetch', async (_: string, { method = 'GET' }: RequestInit = {}) => {
      writes ||= method !== 'GET'
      return response()
    })
    const failure = (async () => call({}, {}, {}))().then(
      () => 'reported as done',
      (error: unknown) => error,
    )
    await vi.advanceTimersByTimeAsync(60_000)
    if (writes) failures.push([name, await failure])
  }
  return failures
}

test.each([
  ['a server error', () => new Response(null, { status: 500 })],
  ['no response', () => Promise.reject(new TypeError('Failed to fetch'))],
  ["a proxy's page", () => new Response('<html>')],
  ['an incomplete response', () => new Response('{"id": 7, "nomb')],
])('after %s, every write reports that its outcome is unknown', async (_, response) => {
  const failures = await writeErrorsWith(response)
  expect(failures.length).toBeGreaterThan(200)
  const plain = failures.filter(([name, failure]) => !REPEATABLE.includes(name) && !isOutcomeUnknown(failure))
  expect(plain.map(([name]) => name)).toEqual([])
})
