/*
 * Serves a user's outgoing mail drafts and moves them from 'draft' to 'provider_draft' or, by way
 * of 'sending', to 'sent' or 'review'. Changes go through updateDraft, which raises the version,
 * so a client has to send the version it last saw. A mail that has left the state 'draft' can no
 * longer be edited, sent or deleted here. Sending and deleting also need an explicit confirmation.
 * The send request answers at once, and deliver finishes the job later on the same object.
 */
import { randomUUID } from 'node:crypto'
import { asList, asText } from '#base/values.ts'
import type { OutgoingMailDraft } from '#core/api/outgoingMailRecords.ts'
import { type Demo, type DemoContext, rejectRequest } from '../../demo.ts'
import { findDeliveredFile } from '../../files/storedFiles.ts'
import { sendMail } from '../../mailbox.ts'
import { parseBody } from '../../routes/requestValues.ts'
import { runAfter } from '../../routes/timers.ts'
import { requireCurrentVersion } from '../../routes/writes.ts'
import { parseMailAddress } from '../invoicing/mailInput.ts'
import { parseProvider } from './accounts.ts'
import { type MailData, requireMailData } from './mailData.ts'
import { SILENT_ADDRESS, UNCONFIRMED } from './sampleDrafts.ts'

const SENDING_MS = 3000

const findDraft = ({ drafts }: MailData, id: unknown) =>
  drafts.find((draft) => draft.id === id) ?? rejectRequest(404, 'Ese correo ya no existe.')

/**
 * The state is checked before the version, so a mail that has left the drafts gets that
 * explanation even when the client's version is outdated too.
 */
function findEditableDraft(mailData: MailData, id: unknown, version: unknown) {
  const draft = findDraft(mailData, id)
  if (draft.state !== 'draft') rejectRequest(409, 'Este correo ya salió de tus borradores.')
  requireCurrentVersion(draft, version)
  return draft
}

export function addMailDraftRoutes(demo: Demo) {
  // Changes the stored object in place, so the list and a pending delivery see the new values.
  // Version 1 becomes 2 on an edit, 3 when sending starts and 4 once deliver finishes.
  const updateDraft = (draft: OutgoingMailDraft, fields: Partial<OutgoingMailDraft>) =>
    Object.assign(draft, fields, { version: draft.version + 1, updatedAt: demo.now() })

  async function requireConfirmedDraft(c: DemoContext) {
    const desk = requireMailData(demo, c)
    const { version, confirmed, action } = await parseBody(c)
    if (confirmed !== true) rejectRequest(400, 'Confirmá la operación.')
    return { desk, action, draft: findEditableDraft(desk, c.req.param('id'), version) }
  }

  function deliver(draft: OutgoingMailDraft, from: string) {
    const { to, cc, subject, body } = draft
    // Comes before sendMail, so a mail with the silent address among its recipients goes out to
    // nobody and ends in 'review'.
    if ([...to, ...cc].includes(SILENT_ADDRESS)) return updateDraft(draft, { state: 'review', error: UNCONFIRMED })
    const attachments = draft.attachments.map(({ name }) => name)
    sendMail(demo, { from, to: to.join(', '), cc: cc.join(', '), subject, text: body, attachments })
    return updateDraft(draft, { state: 'sent' })
  }

  demo.api.get('/outgoing-mail/drafts', (c) => c.json(requireMailData(demo, c).drafts))
  demo.api.get('/outgoing-mail/drafts/:id', (c) => c.json(findDraft(requireMailData(demo, c), c.req.param('id'))))

  demo.api.post('/outgoing-mail/drafts', async (c) => {
    const desk = requireMailData(demo, c)
    const sent = await parseBody(c)
    // All fields are parsed before a draft is touched, so a rejected value leaves the stored draft
    // as it was.
    const message = {
      provider: parseProvider(sent.provider).id,
      to: asList(sent.to).map(parseMailAddress),
      cc: asList(sent.cc).map(parseMailAddress),
      subject: asText(sent.subject).trim() || rejectRequest(400, 'Escribí el asunto.'),
      body: asText(sent.body).trim() || rejectRequest(400, 'Escribí el mensaje.'),
      attachments: asList(sent.attachments)
        .map((id) => findDeliveredFile(demo, c.var.session, id).file)
        .map(({ id, name }) => ({ id, name })),
    }
    if (!message.to.length) rejectRequest(400, 'Indicá al menos un destinatario.')
    if (sent.draft) return c.json(updateDraft(findEditableDraft(desk, sent.draft, sent.version), message))
    const draft = { ...message, id: randomUUID(), version: 1, state: 'draft', createdAt: demo.now() }
    desk.drafts.unshift(draft)
    return c.json(draft)
  })

  demo.api.post('/outgoing-mail/drafts/:id', async (c) => {
    const { desk, draft, action } = await requireConfirmedDraft(c)
    // Looked up before the action is examined, so saving at the provider needs a connected mailbox
    // too.
    const from =
      desk.mailboxes.get(draft.provider) ??
      rejectRequest(409, `Conectá tu cuenta de ${parseProvider(draft.provider).name}.`)
    if (action === 'save_provider') return c.json(updateDraft(draft, { state: 'provider_draft' }))
    if (action !== 'send') rejectRequest(400, 'Esa acción no existe.')
    if (!draft.to.length) rejectRequest(400, 'Indicá al menos un destinatario.')
    // The sender address is fixed now, while the draft is read when the timer fires. The state
    // 'sending' set below keeps it from being edited or deleted in between.
    runAfter(demo, SENDING_MS, () => deliver(draft, from))
    return c.json(updateDraft(draft, { state: 'sending' }))
  })

  demo.api.delete('/outgoing-mail/drafts/:id', async (c) => {
    const { desk, draft } = await requireConfirmedDraft(c)
    desk.drafts.splice(desk.drafts.indexOf(draft), 1)
    return c.json({ ok: true })
  })
}
