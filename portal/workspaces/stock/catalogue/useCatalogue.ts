import { keepPreviousData, useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useDebouncedSearch } from '../../shared/analytics/data/useControls.ts'
import { allProductsQuery, productsQuery } from '../../shared/inventory/queries.ts'

const SEARCH_DELAY_MS = 220

/**
 * Fetches the products that match the search and the filter. The request is sent when the user pauses typing, since the
 * first letters match nearly all products. Until then, the previous rows stay.
 */
export function useCatalogue(enabled: boolean) {
  const [search, setSearch] = useState('')
  const [onlyLowStock, setOnlyLowStock] = useState(false)
  const debouncedSearch = useDebouncedSearch(search, SEARCH_DELAY_MS)
  const productList = useQuery({
    ...productsQuery(debouncedSearch, onlyLowStock),
    enabled,
    placeholderData: keepPreviousData,
  })
  // Only read this query from the cache. A product that was opened from another tab may be missing in the search
  // results, but that tab has already fetched the whole catalogue.
  const cachedCatalogue = useQuery({ ...allProductsQuery, enabled: false }).data

  return {
    search,
    setSearch,
    onlyLowStock,
    toggleLowStock: () => setOnlyLowStock(!onlyLowStock),
    productList,
    /**
     * Whether a search or filter may hide products. Also true while the rows are still those of the previous search.
     */
    isFiltered: debouncedSearch !== '' || onlyLowStock || productList.isPlaceholderData,
    findProduct: (id?: string) =>
      id === undefined
        ? undefined
        : [...(productList.data ?? []), ...(cachedCatalogue ?? [])].find((product) => product.id === id),
  }
}

export type Catalogue = ReturnType<typeof useCatalogue>
