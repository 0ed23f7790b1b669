import { useQuery } from '@tanstack/react-query'
import { formatQuantity } from '../../shared/figures.ts'
import { catalogueQuery, warehousesQuery } from '../../shared/inventory/queries.ts'
import { inUnits } from '../catalogue/productLabels.ts'

/**
 * Tells what a warehouse, or without one the main one, holds of a product: who counts the shelves types the difference.
 * With a `change` it also tells what that leaves.
 */
export function useHeldStock(productId: string, warehouseId: string, change?: number | null): string | undefined {
  const product = useQuery(catalogueQuery).data?.find(({ id }) => id === productId)
  const warehouses = useQuery(warehousesQuery).data
  const place = warehouses?.find(({ id, principal }) => (warehouseId ? id === warehouseId : principal))
  // Without its places, a product that is in stock may be in any.
  if (!product || !place || (product.stockTotal && !product.porDeposito?.length)) return undefined
  const held = product.porDeposito?.find((one) => one.warehouseId === place.id)?.cantidad ?? 0
  const outcome = change ? ` Quedarían ${formatQuantity(held + change)}.` : ''
  return `Hay ${inUnits(held, product)} en ${place.nombre}.${outcome}`
}
