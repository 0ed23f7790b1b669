import { netPriceOf } from '../company/trade/blanks.ts'
import { bestSellersOf } from '../company/trade/catalogue.ts'
import { stockOf } from '../company/trade/readings.ts'
import type { Product } from '../company/trade/records.ts'
import type { Trade } from '../company/trade/trade.ts'

/** A product with what there is of it, and 0 for the figures that nobody has entered. */
export function withStock(trade: Trade, product: Product) {
  const { costCents, minimum, supplier } = product
  return {
    ...product,
    stock: stockOf(trade, product),
    /** Before VAT, as the wholesale list has it. */
    priceCents: netPriceOf(product) ?? 0,
    costCents: costCents ?? 0,
    minimum: minimum ?? 0,
    supplierName: supplier?.name ?? 'Sin proveedor',
  }
}

/** The wholesale list: the best sellers that are on sale. */
export const wholesaleList = (trade: Trade) =>
  bestSellersOf(trade)
    .filter(({ active, priceCents }) => active && priceCents !== null)
    .map((product) => withStock(trade, product))
