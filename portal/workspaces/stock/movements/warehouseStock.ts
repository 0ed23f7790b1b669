import { useQuery } from '@tanstack/react-query'
import { assertUnchanged } from '#core/api/concurrentChanges.ts'
import { formatQuantity } from '../../shared/figures.ts'
import { inventoryApi } from '../../shared/inventory/inventoryApi.ts'
import { allProductsQuery, warehousesQuery } from '../../shared/inventory/queries.ts'
import type { StockProduct, Warehouse } from '../../shared/inventory/records.ts'
import { formatWithUnit } from '../catalogue/productLabels.ts'

type WarehouseStock = { product: StockProduct; warehouse: Warehouse; quantity: number }

const quantityIn = (warehouse: Warehouse, product?: StockProduct) =>
  product?.porDeposito?.find(({ warehouseId }) => warehouseId === warehouse.id)?.cantidad ?? 0

/** Returns the stock of a product in a warehouse, by default the main one. Undefined if it is unknown. */
export function useWarehouseStock(productId: string, warehouseId: string): WarehouseStock | undefined {
  const product = useQuery(allProductsQuery).data?.find(({ id }) => id === productId)
  const warehouses = useQuery(warehousesQuery).data
  const warehouse = warehouses?.find(({ id, principal }) => (warehouseId ? id === warehouseId : principal))
  // If the product has stock but the response does not say where, its stock in this warehouse is unknown.
  if (!product || !warehouse || (product.stockTotal && !product.porDeposito?.length)) return undefined
  return { product, warehouse, quantity: quantityIn(warehouse, product) }
}

/**
 * Returns a text with the stock, because after a stock count the user has to type the difference. With `change`, it also
 * says how much would be left.
 */
export function formatStockHint({ product, warehouse, quantity }: WarehouseStock, change?: number | null) {
  const outcome = change ? ` Quedarían ${formatQuantity(quantity + change)}.` : ''
  return `Hay ${formatWithUnit(quantity, product)} en ${warehouse.nombre}.${outcome}`
}

/**
 * Throws if the stock is no longer the displayed one. Call it before an adjustment: the user has typed the difference
 * from the displayed stock, and a colleague may already have corrected it.
 */
export async function assertStockUnchanged({ product, warehouse, quantity }: WarehouseStock) {
  const current = (await inventoryApi.productos()).find(({ id }) => id === product.id)
  assertUnchanged(quantityIn(warehouse, current), quantity)
}
