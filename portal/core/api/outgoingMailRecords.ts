import type { Cents } from '#locale/money.ts'

/** A stored file, served at `/api/exports/<id>`. */
export type MailAttachment = { id: string; name: string }

type Message = { provider: string; to: string[]; cc: string[]; subject: string; body: string }

export type OutgoingMailDraft = Message & {
  id: string
  version: number
  /** `draft`, `sending`, `sent`, `provider_draft` or `review`. Only a `draft` can be changed, sent or discarded. */
  state: string
  attachments: MailAttachment[]
  error?: string | null
  /** In epoch milliseconds. */
  createdAt: number
  updatedAt?: number | null
  conversationId?: string | null
}

/** A draft to save. With `draft` (its id) and `version` it changes that draft; without them it creates one. */
export type MailDraftPayload = Message & {
  draft?: string
  version?: number
  conversationId?: string | null
  attachments?: string[]
}

export type MailDraftAction = 'send' | 'save_provider'

export type MailProvider = { id: string; name: string; available: boolean }

export type OutgoingMailStatus = {
  accounts: Array<{ provider: string; email: string }>
  providers: MailProvider[]
  /** This and `invoicingGmail` are the two accounts that send invoices. They are set up in the invoicing workspace. */
  transactional?: { configured: boolean; provider: string; fromEmail: string; active: boolean } | null
  invoicingGmail?: { email: string } | null
}

export type MailContact = { email: string; name: string }
export type MailSignature = { text: string; autoAppend: boolean }

/** `scope` is `org` for a template of the company. With any other value the template is personal. */
export type MailTemplate = { id: string; name: string; subject: string; body: string; scope?: string }
export type MailTemplateForm = Omit<MailTemplate, 'id'> & { id?: string }

/** A mail by which the invoicing workspace sent a voucher. */
export type InvoiceFeedEntry = {
  id: string
  invoiceId: string
  voucherLabel: string
  voucherNumber: string
  customerName: string
  to: string
  cc: string[]
  state: string
  deliveryStatus?: string | null
  error?: string | null
  sentAt?: string | number | null
  createdAt: string | number
}

export type AttachableInvoice = {
  id: string
  label: string
  number: string
  customerName: string
  customerEmail: string
  date: string
  totalCents: Cents | null
  currency: string
}
