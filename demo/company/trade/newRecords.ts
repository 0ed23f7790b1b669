// Functions that create records, for the sample data and for the actions.
import { addDays } from '#locale/calendar.ts'
import { dollarRateOn } from '../calendar.ts'
import { sumOf } from '../sums.ts'
import type { Product } from './records.ts'
import type { Invoice, Order, OrderLine } from './transactions.ts'
import { formatVoucherNumber, invoiceTypeFor } from './vouchers.ts'

export const VAT_BP = 2100

export const addVat = (netCents: number, vatBp = VAT_BP) => netCents + Math.round((netCents * vatBp) / 10_000)

/** Returns a free id. The length of the list is enough, because no record is ever removed. */
export const nextId = (prefix: string, records: unknown[]) => `${prefix}-${records.length + 1}`

export function createBlankInvoice({
  issuer,
  customer,
  currency,
  date,
}: Pick<Invoice, 'issuer' | 'customer' | 'currency' | 'date'>): Invoice {
  return {
    kind: 'invoice',
    id: '',
    company: issuer.company,
    currency,
    date,
    state: 'draft',
    version: 1,
    issuer,
    mode: issuer.mode,
    type: invoiceTypeFor(issuer, customer),
    pointOfSale: issuer.pointOfSale,
    number: null,
    cae: null,
    error: null,
    customer,
    store: null,
    due: addDays(date, customer.termDays),
    rate: currency === 'USD' ? dollarRateOn(date) : null,
    lines: [],
    netCents: 0,
    vatCents: 0,
    totalCents: 0,
    incomplete: false,
    associated: null,
    notes: [],
    origin: null,
    payments: [],
    history: [],
    details: {},
  }
}

type OrderedLine = Pick<OrderLine, 'product' | 'description' | 'quantity' | 'unitCents'>
export type NewOrder = Pick<Order, 'company' | 'currency' | 'date' | 'supplier' | 'warehouse'> & {
  lines: OrderedLine[]
}

export function createOrder({ company, currency, date, supplier, warehouse, lines: ordered }: NewOrder): Order {
  const lines = ordered.map(({ product, description, quantity, unitCents }) => {
    const totalCents = Math.round(quantity * unitCents)
    const netCents = subtractVat(totalCents, { product })
    const vatBp = product?.vatBp ?? VAT_BP
    return { product, description, quantity, received: 0, unitCents, vatBp, netCents, totalCents }
  })
  const totalCents = sumOf(lines, (line) => line.totalCents)
  const netCents = sumOf(lines, (line) => line.netCents)
  return {
    kind: 'order',
    id: '',
    number: 0,
    company,
    currency,
    date,
    state: 'enviada',
    supplier,
    warehouse,
    due: addDays(date, supplier.termDays),
    lines,
    netCents,
    vatCents: totalCents - netCents,
    totalCents,
    receivedOn: null,
    invoiceNumber: null,
    remarks: '',
    payments: [],
  }
}

/** Returns an amount of an order line without the VAT that it includes. */
export const subtractVat = (cents: number, { product }: Pick<OrderLine, 'product'>) =>
  Math.round((cents * 10_000) / (10_000 + (product?.vatBp ?? VAT_BP)))

/** Returns the product's price without VAT, as invoices and price lists show it. */
export const netPriceOf = (product: Product) => product.priceCents && subtractVat(product.priceCents, { product })

/** Marks an order as received. The last goods have arrived, and the supplier's invoice with them. */
export function markOrderReceived(order: Order, day: string) {
  order.state = 'recibida'
  order.receivedOn = day
  order.invoiceNumber = formatVoucherNumber({ pointOfSale: 2, number: 18_400 + order.number * 37 })
}
