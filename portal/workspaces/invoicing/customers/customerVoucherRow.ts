import type { BillingRow } from '#core/api/invoicing/listRecords.ts'
import type { VoucherType } from '#core/api/invoicing/setupRecords.ts'
import { formatDate } from '#locale/formatDates.ts'
import { isTestInvoice } from '../invoice/states.ts'
import { findVoucherType, formatVoucherNumber } from '../invoice/vouchers.ts'
import { formatBalance } from './customerSheet.ts'

function flattenBillingRow(row: BillingRow) {
  if (row.source === 'arca') return { ...row, id: row.reference, origin: 'ARCA', invoice: undefined }
  const { invoice } = row
  return {
    ...invoice,
    invoice,
    number: invoice.number ? formatVoucherNumber(invoice.pointOfSale ?? 0, invoice.number) : 'Sin emitir',
    totalCents: invoice.totals?.totalCents,
    origin: isTestInvoice(invoice, []) ? 'BRIVOK · Prueba' : 'BRIVOK',
  }
}

/** Formats a voucher of a customer for display. `invoice` is undefined if the voucher is only known from ARCA. */
export function toCustomerVoucherRow(row: BillingRow, types: VoucherType[]) {
  const { id, invoice, origin, number, currency, authorization, type, date, totalCents } = flattenBillingRow(row)
  return {
    id,
    invoice,
    origin,
    number,
    currency,
    authorization,
    type: findVoucherType(types, type).name,
    date: formatDate(date),
    total: formatBalance(totalCents, currency),
  }
}

export type CustomerVoucherRow = ReturnType<typeof toCustomerVoucherRow>
