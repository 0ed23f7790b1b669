import { HTTPException } from 'hono/http-exception'
import { foldForSearch } from '#base/text.ts'
import { asNumber, asText } from '#base/values.ts'
import type { CollectionBatchResult } from '#core/api/invoicing/collectionRecords.ts'
import { formatDate } from '#locale/formatDates.ts'
import { formatCents } from '#locale/formatNumbers.ts'
import { extractDigits } from '../../company/identifiers.ts'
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
  const document = extractDigits(row.customerDocumentNumber)
  if (!byVoucher && !Number(document)) rejectRequest(400, 'Falta el documento del cliente o el número de la factura.')
  const isNamed = ({ pointOfSale, number, customer }: Invoice) =>
    byVoucher ? pointOfSale === row.pointOfSale && number === row.number : extractDigits(customer.taxId) === document
  const named = context.invoices().filter((invoice) => isBilled(invoice) && !invoice.associated && isNamed(invoice))
  return named.length
    ? named
    : rejectRequest(404, byVoucher ? 'No encontramos esa factura.' : 'No hay facturas para ese documento.')
}

/** Returns the open invoices, oldest first. */
function requireOpenInvoices(named: Invoice[], row: Row): Invoice[] {
  const open = named.filter((invoice) => invoice.currency === row.currency && openCents(invoice) > 0)
  if (!open.length) rejectRequest(409, `No hay saldo pendiente en ${asText(row.currency)}.`)
  // An invoice A and an invoice B can have the same number.
  if ('number' in row && open.length > 1)
    rejectRequest(409, 'Hay varias facturas con ese número: indicá el documento del cliente.')
  return open.sort((one, other) => one.date.localeCompare(other.date))
}

/**
 * Whether the references belong to different rows of a list, like "REND-001" and "REND-002". Such rows are separate
 * payments.
 */
const areReferencesOfSameList = (one: string, other: string) =>
  one !== other && /\D\d+$/.test(one) && one.replace(/\d+$/, '') === other.replace(/\d+$/, '')

/**
 * Registers a row's amount as payments of one or several invoices. Returns null for a row that was registered before.
 * `earlier` has the payments from before the batch. If one of them looks the same, rejects the row.
 */
function registerRowPayments(context: InvoicingContext, row: Row, reference: string, earlier: Set<Payment>) {
  const cents = asNumber(row.amountCents) ?? 0
  if (!Number.isSafeInteger(cents) || cents <= 0) rejectRequest(400, 'El importe no es válido.')
  const [named, currency, date] = [findInvoices(context, row), asText(row.currency), asText(row.date)]
  requireValidDay(date)
  const duplicates = possibleDuplicates(context.trade, { cents, currency, date }, named)
  if (duplicates.some((duplicate) => duplicate.date === date && duplicate.reference === reference)) return null
  const duplicate = duplicates.find(
    (duplicate) => earlier.has(duplicate) && !areReferencesOfSameList(duplicate.reference, reference),
  )
  if (duplicate)
    rejectRequest(
      409,
      `Ya hay un cobro por ese importe, del ${formatDate(duplicate.date)} (${duplicate.reference || formatVoucherNumber(duplicate.invoice)}). Si es otro, registralo en su factura.`,
    )
  const invoices = requireOpenInvoices(named, row)
  const owed = sumOf(invoices, (invoice) => openCents(invoice))
  if (cents > owed)
    rejectRequest(409, `El importe supera el saldo pendiente, que es de ${formatCents(owed, currency)}.`)

  const commonFields = { reference, date, method: parseMethod(row.method) }
  let left = cents
  // Only the first payment can be rejected, so a row is never registered in part.
  for (const invoice of invoices) {
    if (!left) break
    left -= registerPayment(context.company, invoice, {
      ...commonFields,
      cents: Math.min(left, openCents(invoice)),
    }).cents
  }
  return { currency, cents }
}

export function applyCollections(context: InvoicingContext, rows: Row[]): CollectionBatchResult {
  const earlier = new Set(context.trade.payments)
  const applied: Array<NonNullable<ReturnType<typeof registerRowPayments>>> = []
  const failed: CollectionBatchResult['failed'] = []
  for (const [index, row] of rows.entries()) {
    const reference = asText(row.reference).trim()
    try {
      const paid = registerRowPayments(context, row, reference, earlier)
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
