import { stockOf } from '../company/trade/calculations.ts'
import { bestSellersOf } from '../company/trade/catalogue.ts'
import { netPriceOf } from '../company/trade/newRecords.ts'
import type { Product } from '../company/trade/records.ts'
import type { Trade } from '../company/trade/trade.ts'

/** Returns a product with its stock. Missing amounts are 0. */
export function getProductWithStock(trade: Trade, product: Product) {
  const { costCents, minimum, supplier } = product
  return {
    ...product,
    stock: stockOf(trade, product),
    /** Before VAT, as in the wholesale price list. */
    priceCents: netPriceOf(product) ?? 0,
    costCents: costCents ?? 0,
    minimum: minimum ?? 0,
    supplierName: supplier?.name ?? 'Sin proveedor',
  }
}

/** Returns the wholesale price list: the best sellers that are for sale. */
export const createWholesalePriceList = (trade: Trade) =>
  bestSellersOf(trade)
    .filter(({ active, priceCents }) => active && priceCents !== null)
    .map((product) => getProductWithStock(trade, product))
