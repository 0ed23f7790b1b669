import { useQuery } from '@tanstack/react-query'
import { formatQuantity } from '../../shared/figures.ts'
import { allProductsQuery, warehousesQuery } from '../../shared/inventory/queries.ts'
import { formatWithUnit } from '../catalogue/productLabels.ts'

/**
 * Returns a text with the stock of a product in a warehouse (by default the main one), because after a stock count the
 * user has to type the difference. With `change`, it also says how much would be left.
 */
export function useStockHint(productId: string, warehouseId: string, change?: number | null): string | undefined {
  const product = useQuery(allProductsQuery).data?.find(({ id }) => id === productId)
  const warehouses = useQuery(warehousesQuery).data
  const warehouse = warehouses?.find(({ id, principal }) => (warehouseId ? id === warehouseId : principal))
  // If the product has stock but the response does not say where, its stock in this warehouse is unknown.
  if (!product || !warehouse || (product.stockTotal && !product.porDeposito?.length)) return undefined
  const quantity = product.porDeposito?.find((one) => one.warehouseId === warehouse.id)?.cantidad ?? 0
  const outcome = change ? ` Quedarían ${formatQuantity(quantity + change)}.` : ''
  return `Hay ${formatWithUnit(quantity, product)} en ${warehouse.nombre}.${outcome}`
}
