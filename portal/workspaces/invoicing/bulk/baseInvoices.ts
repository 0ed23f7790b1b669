import type { Invoice } from '#core/api/invoicing/invoiceRecords.ts'
import type { VoucherType } from '#core/api/invoicing/setupRecords.ts'
import { formatAmount } from '../invoice/amounts.ts'
import { voucherTypeOf } from '../invoice/vouchers.ts'

/** A note corrects one invoice once, and a discarded draft was never approved: neither is repeated. */
export const canBeRepeated = ({ type, state, associatedId }: Invoice, types: VoucherType[]) =>
  voucherTypeOf(types, type).kind === 'invoice' && state !== 'cancelled' && !associatedId

export const totalOf = ({ totals, currency }: Invoice) => formatAmount(totals?.totalCents, currency)
