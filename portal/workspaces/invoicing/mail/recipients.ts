import type { MailDelivery, MailRecipient } from '#core/api/invoicing/invoiceRecords.ts'

const addressKey = ({ to, cc }: MailRecipient) => [to, ...(cc ?? [])].join()

export const formatRecipients = ({ to, cc }: MailRecipient) => (cc?.length ? `${to}, con copia a ${cc.join(', ')}` : to)

/** Whether the list contains a delivery to this recipient, whatever its state. */
export const hasDeliveryTo = (recipient: MailRecipient, deliveries: MailDelivery[]) =>
  deliveries.some((delivery) => addressKey(delivery) === addressKey(recipient))
