import type { Invoice } from '#core/api/invoicing/invoiceRecords.ts'
import type { ContractTerms } from '#core/api/invoicing/recurringRecords.ts'
import type { Issuer, VoucherType } from '#core/api/invoicing/setupRecords.ts'
import { addDays, addMonths, monthOf } from '#locale/calendar.ts'
import { formatDate } from '#locale/formatDates.ts'
import { formatAmount } from '../invoice/amounts.ts'
import { voucherTypeOf } from '../invoice/vouchers.ts'

/**
 * Whether a contract or a schedule can repeat this voucher. Notes correct a single invoice, and discarded drafts were
 * never approved.
 */
export const canBeRepeated = ({ type, state, associatedId }: Invoice, types: VoucherType[]) =>
  voucherTypeOf(types, type).kind === 'invoice' && state !== 'cancelled' && !associatedId

export const formatInvoiceTotal = ({ totals, currency }: Invoice) => formatAmount(totals?.totalCents, currency)

/** Returns a line that names the issuer if there are several, because two companies may bill the same customer. */
export const issuerNote = ({ issuerId }: Invoice, issuers: Issuer[]) =>
  issuers.length > 1 ? issuers.filter(({ id }) => id === issuerId).map(({ name }) => `Emisor: ${name}`) : []

const PERIOD_MONTHS = { monthly: 1, quarterly: 3, yearly: 12 }

/** Returns a note if the first date of a contract bills a period that the base invoice has already billed. */
export function billedPeriodNote(
  { frequency, nextDate }: Pick<ContractTerms, 'frequency' | 'nextDate'>,
  { state, date }: Invoice,
): string[] {
  const isBilled =
    state === 'issued' &&
    (frequency === 'weekly'
      ? nextDate < addDays(date, 7)
      : monthOf(nextDate) < addMonths(monthOf(date), PERIOD_MONTHS[frequency]))
  return isBilled
    ? [
        `La factura de base ya se emitió el ${formatDate(date)}. Con esa primera fecha, podés cobrarle dos veces el mismo período al cliente.`,
      ]
    : []
}
