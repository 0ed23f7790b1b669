// The values that the invoice sheet derives from an invoice. The amounts of the invoice come from the server.
import { joinWithDots } from '#base/text.ts'
import type { Invoice, InvoiceItem, InvoicePayment } from '#core/api/invoicing/invoiceRecords.ts'
import type { InvoicingSetup } from '#core/api/invoicing/setupRecords.ts'
import { formatDate } from '#locale/formatDates.ts'
import { nonBlankTexts } from '#messages/cards/parts/cardValues.ts'
import { formatAmount } from '../invoice/amounts.ts'
import { isEditable } from '../invoice/states.ts'
import {
  findVoucherType,
  formatRate,
  formatVoucherNumber,
  lacksVatRate,
  paymentCouponLines,
} from '../invoice/vouchers.ts'

const MAX_NAME_LENGTH = 160
const SENT_STATES = ['issued', 'queued', 'processing', 'review']

export function summarizeInvoice(invoice: Invoice, { types, issuers }: Pick<InvoicingSetup, 'types' | 'issuers'>) {
  const { state, number } = invoice
  const voucher = findVoucherType(types, invoice.type)
  // An invoice that was sent to ARCA keeps the issuer data of that time.
  const snapshot = SENT_STATES.includes(state) ? invoice.issuerSnapshot : undefined
  const current = issuers.find(({ id }) => id === invoice.issuerId)
  const issuer = snapshot ?? current
  const numberText = number == null ? '' : formatVoucherNumber(invoice.pointOfSale ?? issuer?.pointOfSale ?? 1, number)
  return {
    voucher,
    issuer,
    title: `${voucher.name} ${numberText}`.trim(),
    customerName: invoice.customer?.name || 'Sin identificar',
    total: formatAmount(invoice.totals?.totalCents, invoice.currency),
    isTest: (issuer?.mode ?? current?.mode) === 'homologation',
    isEditable: isEditable(invoice),
    isCollectable: state === 'issued' && voucher.kind === 'invoice',
  }
}

export type InvoiceSummary = ReturnType<typeof summarizeInvoice>

export const invoiceShareText = ({ date, authorization, authorizationDue }: Invoice, summary: InvoiceSummary) =>
  [
    summary.title,
    summary.isTest && 'Prueba · Sin validez fiscal',
    `Emisor: ${summary.issuer?.name ?? ''}`,
    `Cliente: ${summary.customerName}`,
    `Fecha: ${formatDate(date)}`,
    `Total: ${summary.total}`,
    authorization && `CAE: ${authorization} (vto. ${formatDate(authorizationDue)})`,
  ]
    .filter(Boolean)
    .join('\n')

/** Returns what an invoice says below its items, except for the remarks. All of it can tell the customer where to pay. */
export function textsBelowItems({ taxes, secondPaymentDue, secondDueTotalCents, paymentCoupon, currency }: Invoice) {
  const taxNames = nonBlankTexts(taxes.map(({ description }) => description)).join(', ')
  const secondTotal = secondDueTotalCents != null && formatAmount(secondDueTotalCents, currency)
  return nonBlankTexts([
    taxNames && `Otros impuestos: ${taxNames}`,
    secondPaymentDue && `2° vencimiento: ${joinWithDots(formatDate(secondPaymentDue), secondTotal)}`,
    ...paymentCouponLines(paymentCoupon),
  ])
}

export const draftItemIssues = (items: InvoiceItem[], voucherLetter: string) =>
  items.flatMap((item) => {
    const name = item.description?.trim().slice(0, MAX_NAME_LENGTH) || 'este concepto'
    return [
      ...(item.unitPriceCents == null ? [`Falta el precio de «${name}».`] : []),
      ...(lacksVatRate(item, voucherLetter) ? [`Falta confirmar el IVA de «${name}».`] : []),
    ]
  })

export function itemVatLabel({ taxType, vatBp }: InvoiceItem, voucherLetter: string) {
  if (taxType !== 'taxed') return taxType === 'exempt' ? 'Exento' : 'No gravado'
  if (voucherLetter === 'C') return 'IVA incluido'
  return vatBp == null ? 'IVA sin informar' : `IVA ${formatRate(vatBp)}`
}

export const sumWithholdings = ({ withholdings }: InvoicePayment) =>
  (withholdings ?? []).reduce((sum, { amountCents }) => sum + amountCents, 0)

export function computeBalance({ receivableCents, totals }: Invoice, payments: InvoicePayment[]) {
  const receivable = receivableCents ?? totals?.totalCents ?? 0
  const received = payments.reduce(
    (sum, payment) => (payment.voided ? sum : sum + payment.amountCents + sumWithholdings(payment)),
    0,
  )
  return {
    receivable,
    pending: Math.max(0, receivable - received),
    percent: receivable > 0 ? Math.min(100, Math.round((received * 100) / receivable)) : 0,
  }
}
