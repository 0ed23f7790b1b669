import { createSearchMatcher } from '#base/text.ts'
import type { MailDraftPayload, OutgoingMailDraft } from '#core/api/outgoingMailRecords.ts'

declare module '#core/cacheKeys.ts' {
  interface CacheNames extends Names<'outgoing-mail'> {}
}

/** The first part of every query key of the mail page. */
export const OUTGOING_MAIL_QUERY_KEY = ['outgoing-mail'] as const

export type MailForm = { provider: string; to: string; cc: string; subject: string; body: string }

export type MailView = 'all' | 'draft' | 'sent' | 'review' | 'invoicing' | 'prefs'

type EditedDraft = Omit<OutgoingMailDraft, 'state' | 'createdAt' | 'attachments'> & {
  attachments: Array<{ id: string }>
}

const STATE_LABELS = new Map([
  ['draft', 'Borrador'],
  ['sending', 'En proceso'],
  ['sent', 'Enviado'],
  ['provider_draft', 'Guardado en tu correo'],
  ['review', 'Necesita revisión'],
])

export const outgoingMailStateLabel = (state: string) => STATE_LABELS.get(state)

const VIEW_OF_STATE = new Map<string, MailView>([
  ['draft', 'draft'],
  ['sending', 'review'],
  ['sent', 'sent'],
  ['provider_draft', 'sent'],
  ['review', 'review'],
])

export function filterOutgoingMail(drafts: OutgoingMailDraft[], view: MailView, search = ''): OutgoingMailDraft[] {
  const matches = createSearchMatcher(search)
  return drafts.filter(
    ({ state, subject, to, cc }) =>
      (view === 'all' || VIEW_OF_STATE.get(state) === view) && matches(subject, ...to, ...cc),
  )
}

export const emptyMailForm = (provider = 'google'): MailForm => ({ provider, to: '', cc: '', subject: '', body: '' })

export function mailDraftToForm({ provider, to, cc, subject, body }: EditedDraft): MailForm {
  return { provider, to: to.join(', '), cc: cc.join(', '), subject, body }
}

export const splitAddresses = (text: string) =>
  text
    .split(/[;,]/)
    .map((address) => address.trim())
    .filter(Boolean)

export function mailFormToPayload(form: MailForm, draft?: EditedDraft): MailDraftPayload {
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
