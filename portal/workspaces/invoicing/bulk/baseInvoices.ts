import type { Invoice } from '#core/api/invoicing/invoiceRecords.ts'
import type { VoucherType } from '#core/api/invoicing/setupRecords.ts'
import { formatAmount } from '../invoice/amounts.ts'
import { findVoucherType } from '../invoice/vouchers.ts'

/**
 * Whether a contract or a schedule can repeat this voucher. Credit and debit notes correct a single invoice, and
 * discarded drafts were never approved.
 */
export const canBeRepeated = ({ type, state, associatedId }: Invoice, types: VoucherType[]) =>
  findVoucherType(types, type).kind === 'invoice' && state !== 'cancelled' && !associatedId

export const formatInvoiceTotal = ({ totals, currency }: Invoice) => formatAmount(totals?.totalCents, currency)
