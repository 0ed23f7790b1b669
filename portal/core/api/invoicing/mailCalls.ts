/*
 * Sends invoices to customers by mail and manages what this needs: the sending account, the mail
 * settings of the platform and of an issuer, and the recipients. Several writes carry a
 * `wasApplied` check, which reads the same data again through `mailCalls` to find out after a lost
 * response whether the change arrived. Calls that send mail or store a recipient take a body with
 * `confirmed: true`.
 */
import type { AuthorizationPage } from '../commonRecords.ts'
import { anyRecord, orNull, responseWith } from '../responseChecks.ts'
import type { WriteOptions } from '../write.ts'
import { appliedIfSaved, del, get, path, post, postReadOnly, put } from './call.ts'
import type { InvoiceMailState, MailRecipient } from './invoiceRecords.ts'
import type {
  DeliveryLook,
  DeliverySettings,
  MailAccountStatus,
  MailPlatformSettings,
  TransactionalMailAccess,
  TransactionalMailSettings,
} from './mailRecords.ts'

/**
 * The literal `true` makes the compiler reject a body in which the confirmation is missing or
 * false.
 */
type Confirmed<Body> = Body & { confirmed: true }

/** Calls for sending invoices to customers by mail. */
export const mailCalls = {
  mailStatus: () => get(path`/mail`, responseWith<MailAccountStatus>({})),
  startMail: () => postReadOnly(path`/mail/start`, {}, anyRecord<AuthorizationPage>),
  // A new status without an `account` shows that the disconnection took effect.
  disconnectMail: () =>
    del(path`/mail`, undefined, { wasApplied: async () => !(await mailCalls.mailStatus()).account }),
  mailPlatform: () => get(path`/mail/platform`, responseWith<MailPlatformSettings>({})),
  saveMailPlatform: (settings: { clientId: string; clientSecret?: string }) => put(path`/mail/platform`, settings),
  transactionalMail: () => get(path`/mail/transactional`, responseWith<TransactionalMailSettings>({})),
  saveTransactionalMail: (settings: TransactionalMailAccess) => put(path`/mail/transactional`, settings),
  deliverySettings: (issuerId: string) => get(path`/issuers/${issuerId}/delivery`, responseWith<DeliverySettings>({})),
  // `confirmed` is sent to the server but left out of the comparison, because `DeliverySettings`
  // has no such field. The single settings object is wrapped in an array, since the check searches
  // a list of records.
  saveDeliverySettings(issuerId: string, settings: DeliveryLook & { autoSend: boolean; confirmed: boolean }) {
    const { confirmed: _, ...storedSettings } = settings
    const fetchSettings = async () => [await mailCalls.deliverySettings(issuerId)]
    return put(path`/issuers/${issuerId}/delivery`, settings, appliedIfSaved(storedSettings, fetchSettings))
  },

  customerRecipient: (customerId: string) =>
    get(path`/customers/${customerId}/recipient`, orNull(responseWith<MailRecipient>({ cc: 'list' }))),
  // If no recipient is stored, the read gives null, and `{}` takes its place. It has no `to`, so
  // it does not pass for the saved address.
  saveCustomerRecipient: (customerId: string, recipient: Confirmed<{ to: string }>) =>
    put(
      path`/customers/${customerId}/recipient`,
      recipient,
      appliedIfSaved({ to: recipient.to }, async () => [(await mailCalls.customerRecipient(customerId)) ?? {}]),
    ),

  deliveries: (id: string) => get(path`/invoices/${id}/mail`, responseWith<InvoiceMailState>({ items: 'rows' })),
  // Both `to` and `cc` must match, because either may be what the user changed.
  recipient: (id: string, recipient: Confirmed<MailRecipient>) =>
    put(
      path`/invoices/${id}/recipient`,
      recipient,
      appliedIfSaved({ to: recipient.to, cc: recipient.cc }, async () => [
        (await mailCalls.deliveries(id)).recipient ?? {},
      ]),
    ),
  // The check for a lost response comes from the caller, while `sendBatch` and `retryMail` pass
  // none.
  send: (id: string, mail: Confirmed<DeliveryLook>, wasApplied: WriteOptions['wasApplied']) =>
    post(path`/invoices/${id}/mail`, mail, { wasApplied }),
  sendBatch: (batch: Confirmed<{ ids: string[] }>) => post(path`/mail/batch`, batch),
  retryMail: (id: string, deliveryId: string, retry: Confirmed<{ checkedSent?: boolean }>) =>
    post(path`/invoices/${id}/mail/${deliveryId}/retry`, retry),
}
