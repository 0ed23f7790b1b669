/*
 * Gives a user an address that accepts signed messages, and checks each message that arrives
 * there. The owner reads the address and key through the session API, while the sender needs no
 * session and proves itself with the signature. A message goes through the signature check, then
 * the reference check, and only then is its reference recorded.
 */
import { createHmac, randomBytes, randomUUID, timingSafeEqual } from 'node:crypto'
import { asRecord, asText, parseJson } from '#base/values.ts'
import type { User } from '../accounts.ts'
import { type Demo, rejectRequest, statePerOwner } from '../demo.ts'

const SIGNATURE_LIFE_MS = 5 * 60_000

type Hook = { owner: User; clave: string; references: Set<string> }

const hooksOf = statePerOwner((_: Demo) => new Map<string, Hook>())

/** Creates a webhook that receives signed messages for the user, and returns its id. */
export function createInboxHook(demo: Demo, owner: User): string {
  const id = randomUUID()
  hooksOf(demo, demo).set(id, { owner, clave: randomBytes(24).toString('hex'), references: new Set() })
  return id
}

function isSigned({ clave }: Hook, body: string, timestamp = '', signature = ''): boolean {
  // The timestamp is part of the signed text, so changing it invalidates the signature. A missing
  // one counts as 0 and is too old.
  const expected = Buffer.from(`sha256=${createHmac('sha256', clave).update(`${timestamp}.${body}`).digest('hex')}`)
  const given = Buffer.from(signature)
  // Use the real clock, because the sender does, whatever date the demo simulates.
  const isRecent = Math.abs(Date.now() - Number(timestamp)) <= SIGNATURE_LIFE_MS
  // Compare the lengths first, because `timingSafeEqual` throws when they differ.
  return isRecent && given.length === expected.length && timingSafeEqual(given, expected)
}

export default function addInboxHookRoutes(demo: Demo) {
  const hooks = hooksOf(demo, demo)

  demo.api.get('/inbox/hooks/:id', (c) => {
    const id = c.req.param('id')
    const hook = hooks.get(id)
    // Another user's hook gets the same answer as one that does not exist.
    if (hook?.owner !== c.var.session.user) rejectRequest(404, 'Esa entrada no existe.')
    return c.json({ url: new URL(`/api/inbox/receive/${id}`, c.req.url).href, clave: hook.clave })
  })

  /** Checks a message as the real server does, and stores only its reference. */
  demo.openApi.post('/inbox/receive/:id', async (c) => {
    const hook = hooks.get(c.req.param('id')) ?? rejectRequest(404, 'Esa entrada no existe.')
    // Read the raw text, because the signature covers the body exactly as sent, and parse it only
    // afterwards.
    const body = await c.req.text()
    if (!isSigned(hook, body, c.req.header('x-brivok-timestamp'), c.req.header('x-brivok-firma'))) {
      rejectRequest(403, 'La firma no es válida o venció.')
    }
    const reference = asText(asRecord(parseJson(body)).id) || rejectRequest(400, 'Falta la referencia del mensaje.')
    if (hook.references.has(reference)) rejectRequest(409, 'Esa referencia ya se recibió.')
    hook.references.add(reference)
    return c.json({ ok: true })
  })
}
