import { useQuery } from '@tanstack/react-query'
import { formatQuantity } from '../../shared/figures.ts'
import { catalogueQuery, warehousesQuery } from '../../shared/inventory/queries.ts'
import { inUnits } from '../catalogue/productLabels.ts'

/**
 * Tells what a warehouse, or without one the main one, holds of a product: who counts the shelves types the difference.
 * With a `change` it also tells what that leaves.
 */
export function useStockHint(productId: string, warehouseId: string, change?: number | null): string | undefined {
  const product = useQuery(catalogueQuery).data?.find(({ id }) => id === productId)
  const warehouses = useQuery(warehousesQuery).data
  const warehouse = warehouses?.find(({ id, principal }) => (warehouseId ? id === warehouseId : principal))
  // Without its places, a product that is in stock may be in any.
  if (!product || !warehouse || (product.stockTotal && !product.porDeposito?.length)) return undefined
  const quantity = product.porDeposito?.find((one) => one.warehouseId === warehouse.id)?.cantidad ?? 0
  const outcome = change ? ` Quedarían ${formatQuantity(quantity + change)}.` : ''
  return `Hay ${inUnits(quantity, product)} en ${warehouse.nombre}.${outcome}`
}
