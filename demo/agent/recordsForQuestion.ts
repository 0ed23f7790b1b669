// The sample company's papers as a script reads them, and the words in which it tells of them.
import { foldText } from '#base/text.ts'
import { formatCents, formatNumber } from '#locale/formatNumbers.ts'
import { companyOf } from '../company/company.ts'
import { sumOf } from '../company/sums.ts'
import type { Invoice, Order } from '../company/trade/papers.ts'
import { isOrdered, owedOnInvoices, owedOnOrders } from '../company/trade/readings.ts'
import { isBilled, signOf } from '../company/trade/vouchers.ts'
import { type Scoped, scopeOf } from '../routes/scopeOf.ts'
import type { Ask } from './script.ts'

type InvoiceOrOrder = Invoice | Order

/** Only the company that the message is about, and only what had happened on the day of the question. */
export function recordsForQuestion({
  demo,
  session,
  request,
  today,
}: Pick<Ask, 'demo' | 'session' | 'today'> & { request?: Ask['request'] }) {
  const company = companyOf(session.organisation, demo)
  const about = request?.sociedad || session.company
  const { matches } = scopeOf(demo, { ...session, company: null })
  const isOurs = (record: Scoped) => (!about || record.company === about) && matches(record)
  const known = <Record extends Scoped>(records: Record[]) =>
    records.filter((record) => (record.date ?? '') <= today && isOurs(record))
  const { trade } = company
  const purchases = known(trade.orders).filter(isOrdered)
  const owedToSuppliers = owedOnOrders({ orders: purchases, supplierPayments: known(trade.supplierPayments) }, today)
  const sales = known(trade.invoices).filter(isBilled)
  const owedByCustomers = owedOnInvoices(sales, today)
  const owed = (record: InvoiceOrOrder) =>
    (record.kind === 'order' ? owedToSuppliers.get(record) : owedByCustomers.get(record)) ?? 0
  return {
    company,
    trade,
    isOurs,
    /** Any other records of the company, narrowed in the same way. */
    known,
    /** With their credit and debit notes. */
    sales,
    purchases,
    /** What was paid on account or credited lowers what is owed, as on every screen. */
    isUnpaid: (record: InvoiceOrOrder) => owed(record) > 0,
    owedOn: (records: InvoiceOrOrder[]) => sumOf(records, owed),
  }
}

export const tradeOf = ({ demo, session }: Ask) => companyOf(session.organisation, demo).trade

/** Nobody says the legal form. */
export const spokenName = ({ name }: { name: string }) =>
  foldText(name).replace(/,? (s\.? ?r\.? ?l|s\.? ?a\.? ?s?)\.?$/, '')

/** The longest of the names that stand in the message as words of their own. */
export const namedCustomer = (ask: Ask) =>
  tradeOf(ask)
    .customers.filter((one) => new RegExp(`\\b${RegExp.escape(spokenName(one))}\\b`).test(ask.words))
    .sort((a, b) => b.name.length - a.name.length)[0]

export const inPesos = ({ currency }: { currency: string }) => currency === 'ARS'

/** A credit note takes away. */
export const signed = (record: InvoiceOrOrder, amount: number) =>
  record.kind === 'invoice' ? signOf(record) * amount : amount
const sumOfField = (field: 'netCents' | 'vatCents' | 'totalCents') => (records: InvoiceOrOrder[]) =>
  sumOf(records, (record) => signed(record, record[field]))
export const [netOf, vatOf, totalOf] = [sumOfField('netCents'), sumOfField('vatCents'), sumOfField('totalCents')]

export const storeOf = ({ store }: Invoice) => store?.name ?? 'Sin sucursal'

/** "58 facturas y 2 notas" */
export function countInvoices(records: Invoice[]) {
  const notes = records.filter(({ associated }) => associated).length
  return count(records.length - notes, 'factura') + (notes ? ` y ${count(notes, 'nota')}` : '')
}

/** Groups with their sums, the largest first. */
export function ranked<Item, Key>(items: Item[], keyOf: (item: Item) => Key, centsOf: (items: Item[]) => number) {
  return [...Map.groupBy(items, keyOf)]
    .map(([key, members]) => ({ key, members, cents: centsOf(members) }))
    .sort((a, b) => b.cents - a.cents)
}

export const money = (cents: number, currency = 'ARS') => formatCents(Math.round(cents), currency)
/** In whole numbers, but for a share that would then read as none at all. */
export function percent(part: number, whole: number) {
  const share = whole ? (100 * part) / whole : 0
  return `${formatNumber(share, Math.abs(share) < 1 ? 1 : 0)}\u00a0%`
}
export const count = (n: number, one: string, many = `${one}s`) => `${formatNumber(n)} ${n === 1 ? one : many}`

/** Pesos and dollars are never added: the dollars get a sentence of their own. */
export function dollarsApart(records: InvoiceOrOrder[], centsOf = totalOf) {
  const dollars = records.filter((record) => !inPesos(record))
  return (
    dollars.length > 0 &&
    `En dólares, aparte: **${money(centsOf(dollars), 'USD')}** en ${count(dollars.length, 'comprobante')}.`
  )
}

/** Markdown, with all columns but the first `textColumns` set to the right. Nothing when there are no rows. */
export function table(head: string[], rows: Array<Array<string | number>>, textColumns = 1) {
  const rule = head.map((_, column) => (column < textColumns ? '---' : '---:'))
  return rows.length > 0 && [head, rule, ...rows].map((cells) => `| ${cells.join(' | ')} |`).join('\n')
}

const SAMPLE_ROWS = 5

const isInvoiceOrOrder = (record: object | null): record is InvoiceOrOrder =>
  record !== null && 'kind' in record && (record.kind === 'invoice' || record.kind === 'order')

const sampleOf = (record: InvoiceOrOrder) => ({
  fecha: record.date,
  comercio: record.kind === 'invoice' ? record.customer.name : record.supplier.name,
  importe: signed(record, record.totalCents) / 100,
  moneda: record.currency,
})

/** A tool's result that says where its figures came from, with a few of the papers it read. */
export function readFrom(source: string, records: Array<object | null>, period?: { desde: string; hasta: string }) {
  const { desde, hasta } = period ?? {}
  const muestra = records.slice(0, SAMPLE_ROWS).filter(isInvoiceOrOrder).map(sampleOf)
  return {
    cantidad: records.length,
    procedencia: { tipo: 'tabla', plataformas: [source], registros: records.length, desde, hasta, muestra },
  }
}
