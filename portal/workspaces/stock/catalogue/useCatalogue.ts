import { keepPreviousData, useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { catalogueQuery, productsQuery } from '../../shared/inventory/queries.ts'

/** The products that the search and the filter leave. Between two keystrokes the earlier rows stay. */
export function useCatalogue(enabled: boolean) {
  const [search, setSearch] = useState('')
  const [onlyScarce, setOnlyScarce] = useState(false)
  const listed = useQuery({ ...productsQuery(search, onlyScarce), enabled, placeholderData: keepPreviousData })
  // Never asked for here: it is in the cache when another tab, which reads it, opens a product.
  const whole = useQuery({ ...catalogueQuery, enabled: false }).data

  return {
    search,
    setSearch,
    onlyScarce,
    toggleScarce: () => setOnlyScarce(!onlyScarce),
    listed,
    /** Rows that stay from the search before count as filtered too. */
    filtered: search !== '' || onlyScarce || listed.isPlaceholderData,
    find: (id?: string) =>
      id === undefined ? undefined : [...(listed.data ?? []), ...(whole ?? [])].find((product) => product.id === id),
  }
}

export type Catalogue = ReturnType<typeof useCatalogue>
