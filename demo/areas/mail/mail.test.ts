/*
 * Tests the mail routes through the demo app: sending by version and state, the address that ends
 * in 'review', and the separation between the mail, files and permissions of different users.
 * Results are read from HTTP statuses, draft states and the demo's mailbox.
 */
import { expect, test } from 'vitest'
import type { OutgoingMailDraft } from '#core/api/outgoingMailRecords.ts'
import { signIn } from '#tests/support/demoClient.ts'
import { createDemoApp } from '../../app.ts'
import { mailboxOf } from '../../mailbox.ts'
import { SILENT_ADDRESS } from './sampleDrafts.ts'

const MESSAGE = { provider: 'google', to: ['a@b.test'], cc: [], subject: 'Hola', body: 'Va.' }
/**
 * Version 1 suits a draft that has not been edited since it was created.
 */
const SEND = { action: 'send', version: 1, confirmed: true }

test('a mail is sent once, in the confirmed version, and the provider never confirms one of the addresses', async () => {
  const { app, demo } = await createDemoApp({ pace: 0, today: '2026-06-18' })
  const { call, read } = await signIn(app, 'admin', '/outgoing-mail/drafts')
  const stateOf = async (id: string) => (await read<OutgoingMailDraft>('GET', `/${id}`)).state
  const { id } = await read<OutgoingMailDraft>('POST', '', MESSAGE)
  await call('POST', '', { ...MESSAGE, subject: 'Cambiado', draft: id, version: 1 })
  const statuses = []
  // The edit raised the version to 2. So 1 is outdated, 2 starts the sending, and 3, though now
  // the current version, fails because the mail is no longer a draft.
  for (const version of [1, 2, 3]) statuses.push((await call('POST', `/${id}`, { ...SEND, version })).status)
  expect(statuses).toEqual([409, 200, 409])

  const silent = await read<OutgoingMailDraft>('POST', '', { ...MESSAGE, cc: [SILENT_ADDRESS] })
  await call('POST', `/${silent.id}`, SEND)
  // Delivery happens after the response, so the state has to be polled. The other mail was started
  // earlier and is expected to be done by then.
  await expect.poll(() => stateOf(silent.id)).toBe('review')
  expect(await stateOf(id)).toBe('sent')
  // The silent mail must not show up among the mails with a sender.
  expect(mailboxOf(demo, demo).filter(({ from }) => from)).toMatchObject([{ subject: 'Cambiado' }])
})

test("a user's mail and files are private, and sending needs the permission and a mailbox", async () => {
  const { app } = await createDemoApp({ pace: 0, today: '2026-06-18' })
  const [admin, seller, accountant] = await Promise.all([
    signIn(app, 'admin'),
    signIn(app, 'ventas'),
    signIn(app, 'contador'),
  ])
  const [theirs] = await admin.read<OutgoingMailDraft[]>('GET', '/outgoing-mail/drafts')
  const file = theirs?.attachments[0]?.id
  const own = await accountant.read<OutgoingMailDraft>('POST', '/outgoing-mail/drafts', MESSAGE)
  const responses = await Promise.all([
    admin.call('GET', `/exports/${file}`),
    seller.call('GET', '/outgoing-mail/drafts'),
    accountant.call('GET', `/outgoing-mail/drafts/${theirs?.id}`),
    accountant.call('POST', '/outgoing-mail/drafts', { ...MESSAGE, attachments: [file] }),
    accountant.call('POST', `/outgoing-mail/drafts/${own.id}`, SEND),
  ])
  // In order: the owner gets the file, the seller lacks the permission, another user's draft and
  // file count as not found, and the accountant has no mailbox to send from.
  expect(responses.map(({ status }) => status)).toEqual([200, 403, 404, 404, 409])
})
