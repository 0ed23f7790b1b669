import type { Id } from '#core/api/commonRecords.ts'

/** The root of every cached query of the mail page. */
export const OUTGOING_MAIL_QUERY_KEY = ['outgoing-mail']

export type MailForm = { provider: string; to: string; cc: string; subject: string; body: string }

type EditedDraft = Omit<MailForm, 'to' | 'cc'> & {
  id: string
  version: number
  to: string[]
  cc: string[]
  conversationId?: string | null
  attachments: Array<{ id: Id }>
}

const STATE_LABELS = new Map([
  ['draft', 'Borrador'],
  ['sending', 'En proceso'],
  ['sent', 'Enviado'],
  ['provider_draft', 'Guardado en tu correo'],
  ['review', 'Necesita revisión'],
])

export const outgoingMailStateLabel = (state: string) => STATE_LABELS.get(state)

export const emptyMailForm = (provider = 'google'): MailForm => ({ provider, to: '', cc: '', subject: '', body: '' })

export function mailDraftToForm({ provider, to, cc, subject, body }: EditedDraft): MailForm {
  return { provider, to: to.join(', '), cc: cc.join(', '), subject, body }
}

export const splitAddresses = (text: string) =>
  text
    .split(/[;,]/)
    .map((address) => address.trim())
    .filter(Boolean)

export function mailFormToPayload(form: MailForm, draft?: EditedDraft) {
  return {
    ...form,
    to: splitAddresses(form.to),
    cc: splitAddresses(form.cc),
    ...(draft && {
      draft: draft.id,
      version: draft.version,
      conversationId: draft.conversationId,
      attachments: draft.attachments.map(({ id }) => id),
    }),
  }
}
