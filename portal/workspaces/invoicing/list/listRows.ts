import type { Invoice } from '#core/api/invoicing/invoiceRecords.ts'
import type { ArcaBillingRow, BillingRow, OwnBillingRow } from '#core/api/invoicing/listRecords.ts'
import type { InvoicingSetup } from '#core/api/invoicing/setupRecords.ts'
import { formatDate } from '#locale/formatDates.ts'
import type { Cents } from '#locale/money.ts'
import { invoiceStateLabel, isIssuedInProduction, isTestInvoice } from '../invoice/states.ts'
import { findVoucherType, formatVoucherNumber } from '../invoice/vouchers.ts'
import { formatCsvAmount, saveCsv } from '../parts/csvExport.ts'
import type { DisplayState } from '../parts/InvoiceStatePill.tsx'

const UNIDENTIFIED = 'Sin identificar'

type TypesAndIssuers = Pick<InvoicingSetup, 'types' | 'issuers'>
type Scheduled = NonNullable<OwnBillingRow['automation']>['scheduled']

/**
 * A row as the table, the cards, the drawer and the export show it. It has either our own `invoice` or a `voucher` that
 * is only known from ARCA.
 */
export type InvoiceListRow = {
  key: string
  invoice?: Invoice
  voucher?: ArcaBillingRow
  type: string
  letter: string
  number: string
  customer: string
  date: string
  amount: Cents | null | undefined
  currency: string
  label: string
  state: DisplayState
  test: boolean
  sendable: boolean
  cae: string | null
  scheduled?: Scheduled
  autoSendMail: boolean
  mailRecipient: string | null
}

export const billingRowKey = (row: BillingRow) => (row.source === 'arca' ? row.reference : row.invoice.id)

function typeNameAndLetter(code: number, { types }: TypesAndIssuers) {
  const { name, letter } = findVoucherType(types, code)
  return { type: name, letter }
}

function numberOrStatusText(
  { number, state, pointOfSale, issuerId }: Invoice,
  { issuers }: TypesAndIssuers,
  planned: Scheduled,
) {
  if (number != null)
    return formatVoucherNumber(pointOfSale ?? issuers.find(({ id }) => id === issuerId)?.pointOfSale ?? 1, number)
  if (planned) return planned.autoEmit ? 'Emite sola en ARCA' : 'Solo borrador'
  return state === 'draft' || state === 'rejected' ? 'Sin emitir' : 'Sin número informado'
}

function toOwnInvoiceRow({ invoice, automation }: OwnBillingRow, setup: TypesAndIssuers): InvoiceListRow {
  const planned = invoice.state === 'draft' ? automation?.scheduled : undefined
  return {
    key: invoice.id,
    invoice,
    ...typeNameAndLetter(invoice.type, setup),
    number: numberOrStatusText(invoice, setup, planned),
    customer: invoice.customer?.name || UNIDENTIFIED,
    date: invoice.date,
    amount: invoice.totals?.totalCents,
    currency: invoice.currency || 'ARS',
    label: planned
      ? `${planned.autoEmit ? 'Emite' : 'Borrador'} el ${formatDate(planned.nextDate).slice(0, 5)}`
      : invoiceStateLabel(invoice),
    state: planned ? 'scheduled' : invoice.state,
    test: isTestInvoice(invoice, setup.issuers),
    sendable: isIssuedInProduction(invoice),
    cae: invoice.authorization || null,
    scheduled: planned,
    autoSendMail: automation?.autoSendMail === true,
    mailRecipient: automation?.mailRecipient || null,
  }
}

const toArcaRow = (voucher: ArcaBillingRow, setup: TypesAndIssuers): InvoiceListRow => ({
  key: voucher.reference,
  voucher,
  ...typeNameAndLetter(voucher.type, setup),
  number: voucher.number,
  customer: voucher.customer || voucher.document || UNIDENTIFIED,
  date: voucher.date,
  amount: voucher.totalCents,
  currency: voucher.currency || 'ARS',
  label: 'Emitido · ARCA',
  state: 'issued',
  test: false,
  sendable: false,
  cae: voucher.authorization || null,
  autoSendMail: false,
  mailRecipient: null,
})

export const toInvoiceListRow = (row: BillingRow, setup: TypesAndIssuers) =>
  row.source === 'arca' ? toArcaRow(row, setup) : toOwnInvoiceRow(row, setup)

/** Returns notes about what will happen automatically with the invoice, and what will not. */
export function automationNotes({ scheduled, autoSendMail, mailRecipient, state }: InvoiceListRow) {
  const waiting = state === 'scheduled' || state === 'draft' || state === 'queued'
  return [
    scheduled && !scheduled.autoEmit && { text: 'No emite sola en ARCA', good: false },
    autoSendMail && mailRecipient && waiting && { text: 'Envío automático por correo', good: true },
    scheduled && !autoSendMail && { text: 'Sin envío automático por correo', good: false },
    scheduled && autoSendMail && !mailRecipient && { text: 'Cliente sin correo confirmado', good: false },
  ].flatMap((note) => note || [])
}

export function exportInvoiceListCsv(rows: InvoiceListRow[]) {
  const lines = rows.map(({ date, type, number, customer, currency, amount, label, cae }) => [
    formatDate(date),
    type,
    number,
    customer,
    currency,
    formatCsvAmount(amount),
    label,
    cae,
  ])
  const head = ['Fecha', 'Comprobante', 'Número', 'Cliente', 'Moneda', 'Total', 'Situación', 'CAE']
  saveCsv([head, ...lines], 'comprobantes.csv')
}
