// The accounts from which invoices are mailed. The server never returns a password, key or secret.
import type { ApplicationSettings } from './setupRecords.ts'

export type MailAccountStatus = {
  /** If `source` is `outgoing_mail`, the user has connected this account on the mail page. */
  account: { email: string; source: string } | null
  /** False until a global administrator has set up Google. */
  available: boolean
}

export type MailPlatformSettings = ApplicationSettings

export type TransactionalSender = { provider: string; fromEmail: string; fromName: string; active: boolean }

export type TransactionalMailSettings = Partial<TransactionalSender> & { configured: boolean }

export type TransactionalMailAccess = TransactionalSender & {
  smtp?: { host: string; port: number; secure: boolean; user: string; pass: string }
  resend?: { apiKey: string }
}

/** The look of an invoice's mail. If `designId` is null, the company's design is used. */
export type DeliveryLook = { designId: string | null; note: string }

/** `sender` is null if the sending account is no longer connected. */
export type DeliverySettings = DeliveryLook & { autoSend: boolean; sender: string | null }
