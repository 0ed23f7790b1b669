// From where invoices are mailed. No password, key or secret ever comes back.
import type { ApplicationSettings } from './setupRecords.ts'

export type MailAccountStatus = {
  /** With the source `outgoing_mail` it is the one connected on the mail page. */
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

/** A null design is the company's. */
export type DeliveryLook = { designId: string | null; note: string }

/** `sender` is null once the account that sent is no longer connected. */
export type DeliverySettings = DeliveryLook & { autoSend: boolean; sender: string | null }
