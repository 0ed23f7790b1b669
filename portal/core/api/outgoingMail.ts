import { ask, del, get, path, post, put } from './call.ts'
import type { AuthorizationPage, Id } from './commonRecords.ts'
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

/** The version is the one that the user saw when confirming. */
type Confirmation = { version: number; confirmed: true }

export const outgoingMailCalls = {
  outgoingMailStatus: () => get<OutgoingMailStatus>(path`/outgoing-mail/status`),
  outgoingMailStart: (provider: string) => ask<AuthorizationPage>(path`/outgoing-mail/accounts/${provider}`),
  outgoingMailDisconnect: (provider: string) => del(path`/outgoing-mail/accounts/${provider}`),
  outgoingMailContacts: () => get<MailContact[]>(path`/outgoing-mail/contacts`),

  outgoingMailSignature: () => get<MailSignature>(path`/outgoing-mail/signature`),
  outgoingMailSaveSignature: (signature: MailSignature) => put(path`/outgoing-mail/signature`, signature),
  outgoingMailDetectSignature: () =>
    ask<{ found: boolean; text: string; samples: number }>(path`/outgoing-mail/signature/detect`, {}),
  outgoingMailTemplates: () => get<MailTemplate[]>(path`/outgoing-mail/templates`),
  outgoingMailSaveTemplate: (template: MailTemplateForm) => post(path`/outgoing-mail/templates`, template),
  outgoingMailDeleteTemplate: (id: Id) => del(path`/outgoing-mail/templates/${id}`),

  outgoingMailInvoicingFeed: () => get<InvoiceFeedEntry[]>(path`/outgoing-mail/invoicing-feed`),
  outgoingMailAttachableInvoices: () => get<AttachableInvoice[]>(path`/outgoing-mail/attachable-invoices`),
  outgoingMailAttachInvoice: (invoiceId: Id) =>
    post<MailAttachment>(path`/outgoing-mail/attach-invoice`, { invoiceId }),

  outgoingMailDrafts: () => get<OutgoingMailDraft[]>(path`/outgoing-mail/drafts`),
  outgoingMailDraft: (id: Id) => get<OutgoingMailDraft>(path`/outgoing-mail/drafts/${id}`),
  outgoingMailPrepare: (draft: MailDraftPayload) => post<OutgoingMailDraft>(path`/outgoing-mail/drafts`, draft),
  outgoingMailAct: (id: Id, action: Confirmation & { action: MailDraftAction }) =>
    post<OutgoingMailDraft>(path`/outgoing-mail/drafts/${id}`, action),
  outgoingMailDiscard: (id: Id, confirmation: Confirmation) => del(path`/outgoing-mail/drafts/${id}`, confirmation),
}
