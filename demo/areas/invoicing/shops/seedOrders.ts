import { addDays } from '#locale/calendar.ts'
import type { Company } from '../../../company/company.ts'
import { createRandomGenerator } from '../../../company/random.ts'
import { openCents } from '../../../company/trade/calculations.ts'
import { addVat } from '../../../company/trade/newRecords.ts'
import type { Currency, Customer, Product } from '../../../company/trade/records.ts'
import type { Invoice } from '../../../company/trade/transactions.ts'
import { isBilled } from '../../../company/trade/vouchers.ts'
import type { SoldLine } from './saleDraft.ts'

const OPEN_ORDERS = 14
const INVOICED_ORDERS = 8

export type ShopOrder = {
  id: string
  date: string
  /** Null while the buyer's tax data is missing. */
  customer: Customer | null
  currency: Currency
  status: 'paid' | 'cancelled' | 'payment_in_process'
  lines: Array<SoldLine & { key: string }>
  invoice?: Invoice
}

/** Returns the id of the marketplace's listing in which a product is sold. */
export const listingIdOf = ({ sku }: Product) => `MLA-${sku}`

const toOrderLine = (product: Product, quantity: number, priceCents = product.priceCents ?? 0) => ({
  key: listingIdOf(product),
  name: product.name,
  quantity,
  priceCents,
})

function invoicedOrders({ trade, seededOn }: Company, accountIndex: number): Array<Omit<ShopOrder, 'id'>> {
  const plain = trade.invoices.filter(
    (invoice) =>
      isBilled(invoice) &&
      invoice.company === 'insumos' &&
      invoice.currency === 'ARS' &&
      !invoice.associated &&
      !invoice.origin &&
      invoice.date < seededOn &&
      !openCents(invoice),
  )
  return plain
    .reverse()
    .filter((_, index) => index % 4 === accountIndex)
    .slice(0, INVOICED_ORDERS)
    .map((invoice) => ({
      date: invoice.date,
      customer: invoice.customer,
      currency: 'ARS',
      status: 'paid',
      invoice,
      lines: invoice.lines.flatMap(({ product, quantity, unitCents }) =>
        product ? toOrderLine(product, quantity, addVat(unitCents ?? 0, product.vatBp)) : [],
      ),
    }))
}

/** Returns the orders of the company's nth account, newest first. Every few orders, one has a problem. */
export function seedOrders(company: Company, accountIndex: number): ShopOrder[] {
  const { trade, demo, organization } = company
  if (!organization.sample) return []
  const random = createRandomGenerator(`${organization.id} pedidos ${accountIndex}`)
  const buyers = trade.customers.filter(({ active, arcaResult }) => active && !arcaResult)
  const open = Array.from({ length: OPEN_ORDERS }, (_, index): Omit<ShopOrder, 'id'> => {
    const currency = index % 6 === 3 ? 'USD' : 'ARS'
    const listed = trade.products.filter(
      (product) => product.currency === currency && product.priceCents && product.kind === 'product',
    )
    // The best sellers come first in the catalogue, and only they are linked from the start.
    const shelf = currency === 'USD' ? listed : index % 3 === 1 ? listed.slice(30, 60) : listed.slice(0, 20)
    const bought = new Set(Array.from({ length: 1 + (index % 2) }, () => random.pick(shelf)))
    return {
      date: addDays(demo.today(), -index),
      customer: index % 7 === 2 ? null : random.pick(buyers),
      currency,
      status: index === 8 ? 'payment_in_process' : index % 6 === 5 ? 'cancelled' : 'paid',
      lines: [...bought].map((product) => toOrderLine(product, random.between(1, currency === 'USD' ? 1 : 5))),
    }
  })
  return [...open, ...invoicedOrders(company, accountIndex)]
    .sort((one, other) => other.date.localeCompare(one.date))
    .map((order, index) => ({ ...order, id: String(2_000_009_400 + accountIndex * 10_000 - index * 37) }))
}
