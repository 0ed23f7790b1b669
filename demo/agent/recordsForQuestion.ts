// The sample company's records as the chat scripts need them, and functions that format them for an answer.
import { foldForSearch } from '#base/text.ts'
import { formatCents, formatNumber } from '#locale/formatNumbers.ts'
import { companyOf } from '../company/company.ts'
import { sumOf } from '../company/sums.ts'
import { isPlacedOrder, owedCentsPerInvoice, owedCentsPerOrder } from '../company/trade/calculations.ts'
import type { Invoice, Order } from '../company/trade/transactions.ts'
import { amountSignOf, isBilled } from '../company/trade/vouchers.ts'
import { type FilterableRecord, scopeOf } from '../routes/scopeOf.ts'
import type { ScriptContext } from './script.ts'

type InvoiceOrOrder = Invoice | Order

/**
 * Returns the records that an answer may use. They belong to the chosen company, are visible to the user, and are not
 * newer than the question.
 */
export function recordsForQuestion({
  demo,
  session,
  request,
  today,
}: Pick<ScriptContext, 'demo' | 'session' | 'today'> & { request?: ScriptContext['request'] }) {
  const company = companyOf(session.organization, demo)
  const companyId = request?.sociedad || session.company
  const { matches } = scopeOf(demo, { ...session, company: null })
  const isVisible = (record: FilterableRecord) => (!companyId || record.company === companyId) && matches(record)
  const filterVisible = <Record extends FilterableRecord>(records: Record[]) =>
    records.filter((record) => (record.date ?? '') <= today && isVisible(record))
  const { trade } = company
  const purchases = filterVisible(trade.orders).filter(isPlacedOrder)
  const owedToSuppliers = owedCentsPerOrder(
    { orders: purchases, supplierPayments: filterVisible(trade.supplierPayments) },
    today,
  )
  const sales = filterVisible(trade.invoices).filter(isBilled)
  const owedByCustomers = owedCentsPerInvoice(sales, today)
  const owedCentsOf = (record: InvoiceOrOrder) =>
    (record.kind === 'order' ? owedToSuppliers.get(record) : owedByCustomers.get(record)) ?? 0
  return {
    company,
    trade,
    isVisible,
    /** Returns those of the given records that the answer may use. */
    filterVisible,
    /** Includes credit and debit notes. */
    sales,
    purchases,
    /** Payments on account and credit notes reduce what is owed, as on every screen. */
    isUnpaid: (record: InvoiceOrOrder) => owedCentsOf(record) > 0,
    sumOwedCents: (records: InvoiceOrOrder[]) => sumOf(records, owedCentsOf),
  }
}

export const getTradeRecords = ({ demo, session }: ScriptContext) => companyOf(session.organization, demo).trade

/** Returns a name in lower case, without accents and without its legal form, which nobody says aloud. */
export const removeLegalForm = ({ name }: { name: string }) =>
  foldForSearch(name).replace(/,? (s\.? ?r\.? ?l|s\.? ?a\.? ?s?)\.?$/, '')

/** Returns the customer whose name is in the message. If there are several, the longest name wins. */
export const findCustomerInMessage = (context: ScriptContext) =>
  getTradeRecords(context)
    .customers.filter((customer) => new RegExp(`\\b${RegExp.escape(removeLegalForm(customer))}\\b`).test(context.words))
    .sort((a, b) => b.name.length - a.name.length)[0]

export const isInPesos = ({ currency }: { currency: string }) => currency === 'ARS'

/** Returns the amount, with a minus sign for a credit note. */
export const negateIfCreditNote = (record: InvoiceOrOrder, amount: number) =>
  record.kind === 'invoice' ? amountSignOf(record) * amount : amount
const createSumFunction = (field: 'netCents' | 'vatCents' | 'totalCents') => (records: InvoiceOrOrder[]) =>
  sumOf(records, (record) => negateIfCreditNote(record, record[field]))
export const [netOf, vatOf, totalOf] = [
  createSumFunction('netCents'),
  createSumFunction('vatCents'),
  createSumFunction('totalCents'),
]

export const storeName = ({ store }: Invoice) => store?.name ?? 'Sin sucursal'

/** Returns a text such as "58 facturas y 2 notas". */
export function describeInvoiceCount(records: Invoice[]) {
  const notes = records.filter(({ associated }) => associated).length
  return pluralize(records.length - notes, 'factura') + (notes ? ` y ${pluralize(notes, 'nota')}` : '')
}

/** Groups the items. The group with the largest sum comes first. */
export function groupAndSortBySum<Item, Key>(
  items: Item[],
  keyOf: (item: Item) => Key,
  centsOf: (items: Item[]) => number,
) {
  return [...Map.groupBy(items, keyOf)]
    .map(([key, members]) => ({ key, members, cents: centsOf(members) }))
    .sort((a, b) => b.cents - a.cents)
}

export const formatMoney = (cents: number, currency = 'ARS') => formatCents(Math.round(cents), currency)
/** Formats a share as a whole percentage. Below 1 % it has a decimal, so that it does not read as 0 %. */
export function formatPercent(part: number, whole: number) {
  const share = whole ? (100 * part) / whole : 0
  return `${formatNumber(share, Math.abs(share) < 1 ? 1 : 0)}\u00a0%`
}
export const pluralize = (count: number, singular: string, plural = `${singular}s`) =>
  `${formatNumber(count)} ${count === 1 ? singular : plural}`

/** Returns a separate sentence with the total in dollars, because dollars are never added to pesos. */
export function describeDollarTotal(records: InvoiceOrOrder[], centsOf = totalOf) {
  const dollars = records.filter((record) => !isInPesos(record))
  return (
    dollars.length > 0 &&
    `En dólares, aparte: **${formatMoney(centsOf(dollars), 'USD')}** en ${pluralize(dollars.length, 'comprobante')}.`
  )
}

/** Returns a Markdown table, or false without rows. Columns after the first `textColumns` are aligned to the right. */
export function formatMarkdownTable(head: string[], rows: Array<Array<string | number>>, textColumns = 1) {
  const rule = head.map((_, column) => (column < textColumns ? '---' : '---:'))
  return rows.length > 0 && [head, rule, ...rows].map((cells) => `| ${cells.join(' | ')} |`).join('\n')
}

const SAMPLE_ROWS = 5

const isInvoiceOrOrder = (record: object | null): record is InvoiceOrOrder =>
  record !== null && 'kind' in record && (record.kind === 'invoice' || record.kind === 'order')

const toSampleRow = (record: InvoiceOrOrder) => ({
  fecha: record.date,
  comercio: record.kind === 'invoice' ? record.customer.name : record.supplier.name,
  importe: negateIfCreditNote(record, record.totalCents) / 100,
  moneda: record.currency,
})

/** Returns the result of a tool call. It names the source of the data and contains a few of the records. */
export function resultWithSource(
  source: string,
  records: Array<object | null>,
  period?: { desde: string; hasta: string },
) {
  const { desde, hasta } = period ?? {}
  const muestra = records.slice(0, SAMPLE_ROWS).filter(isInvoiceOrOrder).map(toSampleRow)
  return {
    cantidad: records.length,
    procedencia: { tipo: 'tabla', plataformas: [source], registros: records.length, desde, hasta, muestra },
  }
}
