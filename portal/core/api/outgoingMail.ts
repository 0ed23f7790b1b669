import { type AnswerCheck, anyRecord, madeRecord, names, replyWith, rows } from './answers.ts'
import { ask, del, get, path, post, put, sets } from './call.ts'
import type { AuthorizationPage, Id } from './commonRecords.ts'
import { hasStatus } from './errors.ts'
import type {
  AttachableInvoice,
  InvoiceFeedEntry,
  MailAttachment,
  MailContact,
  MailDraftAction,
  MailDraftPayload,
  MailSignature,
  MailTemplate,
  MailTemplateForm,
  OutgoingMailDraft,
  OutgoingMailStatus,
} from './outgoingMailRecords.ts'

const templates = () => get(path`/outgoing-mail/templates`, rows<MailTemplate>)
/** One with parts missing is shown all the same. */
const draftIn = replyWith<Partial<OutgoingMailDraft>>({}) as AnswerCheck<OutgoingMailDraft>
const draft = (id: Id) => get(path`/outgoing-mail/drafts/${id}`, draftIn)

function isGone(error: unknown) {
  if (hasStatus(error, 404)) return true
  throw error
}

/** The version is the one that the user saw when confirming. */
type Confirmation = { version: number; confirmed: true }

export const outgoingMailCalls = {
  outgoingMailStatus: () =>
    get(path`/outgoing-mail/status`, replyWith<OutgoingMailStatus>({ accounts: 'rows', providers: 'rows' })),
  outgoingMailStart: (provider: string) =>
    ask(path`/outgoing-mail/accounts/${provider}`, undefined, anyRecord<AuthorizationPage>),
  outgoingMailDisconnect: (provider: string) => del(path`/outgoing-mail/accounts/${provider}`),
  outgoingMailContacts: () => get(path`/outgoing-mail/contacts`, rows<MailContact>),

  outgoingMailSignature: () => get(path`/outgoing-mail/signature`, replyWith<MailSignature>({})),
  outgoingMailSaveSignature: (signature: MailSignature) => put(path`/outgoing-mail/signature`, signature),
  outgoingMailDetectSignature: () =>
    ask(path`/outgoing-mail/signature/detect`, {}, replyWith<{ found: boolean; text: string; samples: number }>({})),
  outgoingMailTemplates: templates,
  outgoingMailSaveTemplate: (template: MailTemplateForm) =>
    post(path`/outgoing-mail/templates`, template, sets(template, templates)),
  outgoingMailDeleteTemplate: (id: Id) => del(path`/outgoing-mail/templates/${id}`),

  outgoingMailInvoicingFeed: () => get(path`/outgoing-mail/invoicing-feed`, rows<InvoiceFeedEntry>),
  outgoingMailAttachableInvoices: () => get(path`/outgoing-mail/attachable-invoices`, rows<AttachableInvoice>),
  outgoingMailAttachInvoice: (invoiceId: Id) =>
    ask(path`/outgoing-mail/attach-invoice`, { invoiceId }, madeRecord<MailAttachment>),

  outgoingMailDrafts: () => get(path`/outgoing-mail/drafts`, names<OutgoingMailDraft>),
  outgoingMailDraft: draft,
  /** `seen` finds the draft that a save has made or changed: only who knew the drafts before can tell. */
  outgoingMailPrepare: (mail: MailDraftPayload, seen?: () => Promise<OutgoingMailDraft | undefined>) =>
    post(path`/outgoing-mail/drafts`, mail, { seen, answer: madeRecord<OutgoingMailDraft> }),
  outgoingMailAct: (id: Id, action: Confirmation & { action: MailDraftAction }) =>
    post(path`/outgoing-mail/drafts/${id}`, action, {
      answer: replyWith<Pick<OutgoingMailDraft, 'state' | 'error'>>({ state: 'text' }),
      async seen() {
        const mail = await draft(id)
        return mail.state !== 'draft' && mail
      },
    }),
  outgoingMailDiscard: (id: Id, confirmation: Confirmation) =>
    del(path`/outgoing-mail/drafts/${id}`, confirmation, { seen: () => draft(id).then(() => false, isGone) }),
}
