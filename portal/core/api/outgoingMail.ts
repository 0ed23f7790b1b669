import { appliedIfSaved, del, get, path, post, postReadOnly, put } from './call.ts'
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
import { anyRecord, createdRecord, type ResponseCheck, responseWith, rows, validRows } from './responseChecks.ts'

const fetchTemplates = () => get(path`/outgoing-mail/templates`, rows<MailTemplate>)
/** Accepts a draft with missing fields, because the screen can show an incomplete draft. */
const draftResponse = responseWith<Partial<OutgoingMailDraft>>({}) as ResponseCheck<OutgoingMailDraft>
const fetchDraft = (id: Id) => get(path`/outgoing-mail/drafts/${id}`, draftResponse)

/** For a deleted draft: returns true for a 404, and throws any other error again. */
function trueIfNotFoundElseThrow(error: unknown) {
  if (hasStatus(error, 404)) return true
  throw error
}

/** `version` is the version that the user has confirmed. */
type Confirmation = { version: number; confirmed: true }

export const outgoingMailCalls = {
  outgoingMailStatus: () =>
    get(path`/outgoing-mail/status`, responseWith<OutgoingMailStatus>({ accounts: 'rows', providers: 'rows' })),
  outgoingMailStart: (provider: string) =>
    postReadOnly(path`/outgoing-mail/accounts/${provider}`, undefined, anyRecord<AuthorizationPage>),
  outgoingMailDisconnect: (provider: string) => del(path`/outgoing-mail/accounts/${provider}`),
  outgoingMailContacts: () => get(path`/outgoing-mail/contacts`, rows<MailContact>),

  outgoingMailSignature: () => get(path`/outgoing-mail/signature`, responseWith<MailSignature>({})),
  outgoingMailSaveSignature: (signature: MailSignature) => put(path`/outgoing-mail/signature`, signature),
  outgoingMailDetectSignature: () =>
    postReadOnly(
      path`/outgoing-mail/signature/detect`,
      {},
      responseWith<{ found: boolean; text: string; samples: number }>({}),
    ),
  outgoingMailTemplates: fetchTemplates,
  outgoingMailSaveTemplate: (template: MailTemplateForm) =>
    post(path`/outgoing-mail/templates`, template, appliedIfSaved(template, fetchTemplates)),
  outgoingMailDeleteTemplate: (id: Id) => del(path`/outgoing-mail/templates/${id}`),

  outgoingMailInvoicingFeed: () => get(path`/outgoing-mail/invoicing-feed`, rows<InvoiceFeedEntry>),
  outgoingMailAttachableInvoices: () => get(path`/outgoing-mail/attachable-invoices`, rows<AttachableInvoice>),
  outgoingMailAttachInvoice: (invoiceId: Id) =>
    postReadOnly(path`/outgoing-mail/attach-invoice`, { invoiceId }, createdRecord<MailAttachment>),

  outgoingMailDrafts: () => get(path`/outgoing-mail/drafts`, validRows<OutgoingMailDraft>),
  outgoingMailDraft: fetchDraft,
  /**
   * Saves a mail as a draft. After a lost response, `wasApplied` finds the draft by comparing with the earlier drafts,
   * which only the caller has.
   */
  outgoingMailPrepare: (mail: MailDraftPayload, wasApplied?: () => Promise<OutgoingMailDraft | undefined>) =>
    post(path`/outgoing-mail/drafts`, mail, { wasApplied, response: createdRecord<OutgoingMailDraft> }),
  outgoingMailAct: (id: Id, action: Confirmation & { action: MailDraftAction }) =>
    post(path`/outgoing-mail/drafts/${id}`, action, {
      response: responseWith<Pick<OutgoingMailDraft, 'state' | 'error'>>({ state: 'text' }),
      async wasApplied() {
        const mail = await fetchDraft(id)
        return mail.state !== 'draft' && mail
      },
    }),
  outgoingMailDiscard: (id: Id, confirmation: Confirmation) =>
    del(path`/outgoing-mail/drafts/${id}`, confirmation, {
      wasApplied: () => fetchDraft(id).then(() => false, trueIfNotFoundElseThrow),
    }),
}
