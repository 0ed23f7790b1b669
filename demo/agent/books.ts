// The sample company's papers as a script reads them, and the words in which it tells of them.
import { foldText } from '#base/text.ts'
import { formatCents, formatNumber } from '#locale/formatNumbers.ts'
import { BANK_ACCOUNTS } from '../company/banks.ts'
import { type PurchaseInvoice, papersUpTo, type SaleInvoice, sumOf } from '../company/papers.ts'
import { CUSTOMERS } from '../company/parties.ts'
import type { Ask } from './script.ts'

type Paper = SaleInvoice | PurchaseInvoice

/** Only the company that the message is about, and only what had happened on the day of the question. */
export function booksOf({ demo, session, request, today }: Ask) {
  const company = request.sociedad || session.company
  const isOurs = (owner: { company: string }) => !company || owner.company === company
  const { sales, purchases, movements } = papersUpTo(demo.today())
  return {
    sales: sales.filter((paper) => isOurs(paper) && paper.date <= today),
    purchases: purchases.filter((paper) => isOurs(paper) && paper.date <= today),
    movements: movements.filter(({ account, date }) => isOurs(account) && date <= today),
    accounts: BANK_ACCOUNTS.filter(isOurs),
    isUnpaid: ({ paidOn }: Paper) => !paidOn || paidOn > today,
  }
}

export const namedCustomer = ({ words }: Ask) => CUSTOMERS.find(({ name }) => words.includes(foldText(name)))

export const inPesos = ({ currency }: { currency: string }) => currency === 'ARS'
export const totalOf = (papers: Paper[]) => sumOf(papers, ({ totalCents }) => totalCents)

/** Groups with their sums, the largest first. */
export function ranked<Item, Key>(items: Item[], keyOf: (item: Item) => Key, centsOf: (items: Item[]) => number) {
  return [...Map.groupBy(items, keyOf)]
    .map(([key, members]) => ({ key, members, cents: centsOf(members) }))
    .sort((a, b) => b.cents - a.cents)
}

export const money = (cents: number, currency = 'ARS') => formatCents(Math.round(cents), currency)
export const percent = (part: number, whole: number) => `${formatNumber(whole ? (100 * part) / whole : 0)}\u00a0%`
export const count = (n: number, one: string, many = `${one}s`) => `${formatNumber(n)} ${n === 1 ? one : many}`

/** Pesos and dollars are never added: the dollars get a sentence of their own. */
export function dollarsApart(papers: Paper[]) {
  const dollars = papers.filter((paper) => !inPesos(paper))
  return (
    dollars.length > 0 &&
    `En dólares, aparte: **${money(totalOf(dollars), 'USD')}** en ${count(dollars.length, 'factura')}.`
  )
}

/** Markdown, with all columns but the first `textColumns` set to the right. Nothing when there are no rows. */
export function table(head: string[], rows: Array<Array<string | number>>, textColumns = 1) {
  const rule = head.map((_, column) => (column < textColumns ? '---' : '---:'))
  return rows.length > 0 && [head, rule, ...rows].map((cells) => `| ${cells.join(' | ')} |`).join('\n')
}

/** A tool's result that says where its figures came from. */
export function readFrom(source: string, records: unknown[], period?: { desde: string; hasta: string }) {
  const { desde, hasta } = period ?? {}
  return {
    cantidad: records.length,
    procedencia: { tipo: 'tabla', plataformas: [source], registros: records.length, desde, hasta },
  }
}
