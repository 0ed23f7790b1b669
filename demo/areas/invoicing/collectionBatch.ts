import { HTTPException } from 'hono/http-exception'
import { foldText } from '#base/text.ts'
import { asNumber, asText } from '#base/values.ts'
import type { CollectionBatchResult } from '#core/api/invoicing/collectionRecords.ts'
import { formatCents } from '#locale/formatNumbers.ts'
import { digitsOf } from '../../company/identifiers.ts'
import { sumOf } from '../../company/sums.ts'
import type { Invoice, PaymentMethod } from '../../company/trade/papers.ts'
import { openCents } from '../../company/trade/readings.ts'
import { registerPayment } from '../../company/trade/verbs/payments.ts'
import { isBilled } from '../../company/trade/vouchers.ts'
import { refuse } from '../../demo.ts'
import type { Office } from './office.ts'

type Row = Record<string, unknown>

const NAMED_METHODS = ['transferencia', 'efectivo', 'cheque', 'mercadopago'] as const
const methodOf = (sent: unknown): PaymentMethod =>
  NAMED_METHODS.find((method) => method === foldText(asText(sent)).replaceAll(' ', '')) ?? 'otro'

/** The open invoices that a row may pay, oldest first. */
function payableBy(office: Office, row: Row): Invoice[] {
  const byVoucher = 'number' in row
  const document = digitsOf(row.customerDocumentNumber)
  if (!byVoucher && !Number(document)) refuse(400, 'Falta el documento del cliente o el número de la factura.')
  const isNamed = ({ pointOfSale, number, customer }: Invoice) =>
    byVoucher ? pointOfSale === row.pointOfSale && number === row.number : digitsOf(customer.taxId) === document
  const named = office.invoices().filter((one) => isBilled(one) && !one.associated && isNamed(one))
  if (!named.length) refuse(404, byVoucher ? 'No encontramos esa factura.' : 'No hay facturas para ese documento.')

  const open = named.filter((one) => one.currency === row.currency && openCents(one) > 0)
  if (!open.length) refuse(409, `No hay saldo pendiente en ${asText(row.currency)}.`)
  // Each letter is numbered by itself.
  if (byVoucher && open.length > 1) refuse(409, 'Hay varias facturas con ese número: indicá el documento del cliente.')
  return open.sort((one, other) => one.date.localeCompare(other.date))
}

/** All of a row or nothing: whatever else could refuse a payment refuses the first. */
function applyRow(office: Office, row: Row, reference: string) {
  const cents = asNumber(row.amountCents) ?? 0
  if (!Number.isSafeInteger(cents) || cents <= 0) refuse(400, 'El importe no es válido.')
  const [invoices, currency] = [payableBy(office, row), asText(row.currency)]
  const owed = sumOf(invoices, (invoice) => openCents(invoice))
  if (cents > owed) refuse(409, `El importe supera el saldo pendiente, que es de ${formatCents(owed, currency)}.`)

  const tender = { reference, date: asText(row.date), method: methodOf(row.method) }
  let left = cents
  for (const invoice of invoices) {
    if (!left) break
    left -= registerPayment(office.company, invoice, { ...tender, cents: Math.min(left, openCents(invoice)) }).cents
  }
  return { currency, cents }
}

export function applyCollections(office: Office, rows: Row[]): CollectionBatchResult {
  const standing = office.trade.payments.filter((payment) => !payment.voided && office.scope.owns(payment))
  const seen = new Set(standing.map(({ reference }) => reference))
  const applied: Array<ReturnType<typeof applyRow>> = []
  const failed: CollectionBatchResult['failed'] = []
  for (const [index, row] of rows.entries()) {
    const reference = asText(row.reference).trim()
    if (reference && seen.has(reference)) continue
    try {
      applied.push(applyRow(office, row, reference))
      seen.add(reference)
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
