import { HTTPException } from 'hono/http-exception'
import { foldForSearch } from '#base/text.ts'
import { asNumber, asText } from '#base/values.ts'
import type { CollectionBatchResult } from '#core/api/invoicing/collectionRecords.ts'
import { formatDate } from '#locale/formatDates.ts'
import { formatCents } from '#locale/formatNumbers.ts'
import { onlyDigits } from '../../company/identifiers.ts'
import { sumOf } from '../../company/sums.ts'
import { registerPayment } from '../../company/trade/actions/payments.ts'
import { requireValidDay } from '../../company/trade/actions/validation.ts'
import { openCents } from '../../company/trade/calculations.ts'
import type { Invoice, Payment, PaymentMethod } from '../../company/trade/transactions.ts'
import { formatVoucherNumber, isBilled } from '../../company/trade/vouchers.ts'
import { rejectRequest } from '../../demo.ts'
import { possibleDuplicates } from './bankMatches.ts'
import type { InvoicingContext } from './invoicingContext.ts'

type Row = Record<string, unknown>

const NAMED_METHODS = ['transferencia', 'efectivo', 'cheque', 'mercadopago'] as const
const parseMethod = (sent: unknown): PaymentMethod =>
  NAMED_METHODS.find((method) => method === foldForSearch(asText(sent)).replaceAll(' ', '')) ?? 'otro'

/** Returns the invoices that a row refers to, including paid ones. */
function findInvoices(context: InvoicingContext, row: Row): Invoice[] {
  const byVoucher = 'number' in row
  const document = onlyDigits(row.customerDocumentNumber)
  if (!byVoucher && !Number(document)) rejectRequest(400, 'Falta el documento del cliente o el número de la factura.')
  const isNamed = ({ pointOfSale, number, customer }: Invoice) =>
    byVoucher ? pointOfSale === row.pointOfSale && number === row.number : onlyDigits(customer.taxId) === document
  const named = context.invoices().filter((invoice) => isBilled(invoice) && !invoice.associated && isNamed(invoice))
  return named.length
    ? named
    : rejectRequest(404, byVoucher ? 'No encontramos esa factura.' : 'No hay facturas para ese documento.')
}

/** Returns the open ones of these invoices, oldest first. */
function openInvoices(named: Invoice[], row: Row): Invoice[] {
  const open = named.filter((invoice) => invoice.currency === row.currency && openCents(invoice) > 0)
  if (!open.length) rejectRequest(409, `No hay saldo pendiente en ${asText(row.currency)}.`)
  // Each letter has its own numbers, so two invoices can have the same one.
  if ('number' in row && open.length > 1)
    rejectRequest(409, 'Hay varias facturas con ese número: indicá el documento del cliente.')
  return open.sort((one, other) => one.date.localeCompare(other.date))
}

/** Whether two references are different rows of the same list, like "REND-001" and "REND-002", so two payments. */
const areRowsOfSameList = (one: string, other: string) =>
  one !== other && /\D\d+$/.test(one) && one.replace(/\d+$/, '') === other.replace(/\d+$/, '')

/**
 * Registers a row's amount as payments of one or several invoices. If it can be rejected at all, the first payment is
 * already rejected, so a row is applied completely or not at all. Returns null if it was applied before. `earlier` has
 * the payments from before the batch.
 */
function applyRow(context: InvoicingContext, row: Row, reference: string, earlier: Set<Payment>) {
  const cents = asNumber(row.amountCents) ?? 0
  if (!Number.isSafeInteger(cents) || cents <= 0) rejectRequest(400, 'El importe no es válido.')
  const [named, currency, date] = [findInvoices(context, row), asText(row.currency), asText(row.date)]
  requireValidDay(date)
  const duplicates = possibleDuplicates(context.trade, { cents, currency, date }, named)
  if (duplicates.some((duplicate) => duplicate.date === date && duplicate.reference === reference)) return null
  const duplicate = duplicates.find(
    (duplicate) => earlier.has(duplicate) && !areRowsOfSameList(duplicate.reference, reference),
  )
  if (duplicate)
    rejectRequest(
      409,
      `Ya hay un cobro por ese importe, del ${formatDate(duplicate.date)} (${duplicate.reference || formatVoucherNumber(duplicate.invoice)}). Si es otro, registralo en su factura.`,
    )
  const invoices = openInvoices(named, row)
  const owed = sumOf(invoices, (invoice) => openCents(invoice))
  if (cents > owed)
    rejectRequest(409, `El importe supera el saldo pendiente, que es de ${formatCents(owed, currency)}.`)

  const tender = { reference, date, method: parseMethod(row.method) }
  let left = cents
  for (const invoice of invoices) {
    if (!left) break
    left -= registerPayment(context.company, invoice, { ...tender, cents: Math.min(left, openCents(invoice)) }).cents
  }
  return { currency, cents }
}

export function applyCollections(context: InvoicingContext, rows: Row[]): CollectionBatchResult {
  const earlier = new Set(context.trade.payments)
  const applied: Array<NonNullable<ReturnType<typeof applyRow>>> = []
  const failed: CollectionBatchResult['failed'] = []
  for (const [index, row] of rows.entries()) {
    const reference = asText(row.reference).trim()
    try {
      const paid = applyRow(context, row, reference, earlier)
      if (paid) applied.push(paid)
    } catch (error) {
      if (!(error instanceof HTTPException)) throw error
      failed.push({ index, reference, error: error.message })
    }
  }
  return {
    applied: applied.length,
    duplicates: rows.length - applied.length - failed.length,
    failed,
    totalsByCurrency: [...Map.groupBy(applied, ({ currency }) => currency)].map(([currency, own]) => ({
      currency,
      totalCents: sumOf(own, ({ cents }) => cents),
    })),
  }
}
