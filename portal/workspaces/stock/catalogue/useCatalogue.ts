import { keepPreviousData, useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useDebouncedSearch } from '../../shared/analytics/data/useControls.ts'
import { catalogueQuery, productsQuery } from '../../shared/inventory/queries.ts'

const SEARCH_DELAY_MS = 220

/**
 * The products that the search and the filter leave. They are asked for once the typing pauses, since the first letters
 * fit nearly all of them; until then the earlier rows stay.
 */
export function useCatalogue(enabled: boolean) {
  const [search, setSearch] = useState('')
  const [onlyScarce, setOnlyScarce] = useState(false)
  const debouncedSearch = useDebouncedSearch(search, SEARCH_DELAY_MS)
  const listed = useQuery({ ...productsQuery(debouncedSearch, onlyScarce), enabled, placeholderData: keepPreviousData })
  // Never asked for here: it is in the cache when another tab, which reads it, opens a product.
  const whole = useQuery({ ...catalogueQuery, enabled: false }).data

  return {
    search,
    setSearch,
    onlyScarce,
    toggleScarce: () => setOnlyScarce(!onlyScarce),
    listed,
    /** Rows that stay from the search before count as filtered too. */
    filtered: debouncedSearch !== '' || onlyScarce || listed.isPlaceholderData,
    find: (id?: string) =>
      id === undefined ? undefined : [...(listed.data ?? []), ...(whole ?? [])].find((product) => product.id === id),
  }
}

export type Catalogue = ReturnType<typeof useCatalogue>
