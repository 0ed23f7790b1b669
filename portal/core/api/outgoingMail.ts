import { del, get, path, post, put } from './call.ts'
import type { AuthorizationPage, Fields, Id } from './commonRecords.ts'

export type MailDraft = { id: string; state: string; error?: string | null }
export type MailSignature = { text: string; autoAppend: boolean }
export type MailTemplateForm = { id?: Id; name: string; subject: string; body: string; scope: string }

/** The version is the one that the user saw when confirming. */
type Confirmation = { version: number; confirmed: true }

export const outgoingMailCalls = {
  outgoingMailStatus: () => get(path`/outgoing-mail/status`),
  outgoingMailStart: (provider: string) => post<AuthorizationPage>(path`/outgoing-mail/accounts/${provider}`),
  outgoingMailDisconnect: (provider: string) => del(path`/outgoing-mail/accounts/${provider}`),
  outgoingMailContacts: () => get(path`/outgoing-mail/contacts`),

  outgoingMailSignature: () => get(path`/outgoing-mail/signature`),
  outgoingMailSaveSignature: (signature: MailSignature) => put(path`/outgoing-mail/signature`, signature),
  outgoingMailDetectSignature: () =>
    post<{ found: boolean; text: string; samples: number }>(path`/outgoing-mail/signature/detect`, {}),
  outgoingMailTemplates: () => get(path`/outgoing-mail/templates`),
  outgoingMailSaveTemplate: (template: MailTemplateForm) => post(path`/outgoing-mail/templates`, template),
  outgoingMailDeleteTemplate: (id: Id) => del(path`/outgoing-mail/templates/${id}`),

  outgoingMailInvoicingFeed: () => get(path`/outgoing-mail/invoicing-feed`),
  outgoingMailAttachableInvoices: () => get(path`/outgoing-mail/attachable-invoices`),
  outgoingMailAttachInvoice: (invoiceId: Id) =>
    post<{ id: string }>(path`/outgoing-mail/attach-invoice`, { invoiceId }),

  outgoingMailDrafts: () => get(path`/outgoing-mail/drafts`),
  outgoingMailDraft: (id: Id) => get<MailDraft>(path`/outgoing-mail/drafts/${id}`),
  outgoingMailPrepare: (draft: Fields) => post<{ id: string }>(path`/outgoing-mail/drafts`, draft),
  outgoingMailAct: (id: Id, action: Confirmation & { action: string }) =>
    post<MailDraft>(path`/outgoing-mail/drafts/${id}`, action),
  outgoingMailDiscard: (id: Id, confirmation: Confirmation) => del(path`/outgoing-mail/drafts/${id}`, confirmation),
}
