import { useQuery } from '@tanstack/react-query'
import { useMemo } from 'react'
import { joinWithDots, toSearchText } from '#base/text.ts'
import { suppliersQuery } from '../queries.ts'

/**
 * Returns a function that adds the CUIT to a supplier's name if several suppliers have this name. Otherwise a stranger
 * whose invoice was entered under the name of a known supplier could get the payment.
 */
export function useSupplierLabel() {
  const { data } = useQuery(suppliersQuery)
  return useMemo(() => {
    const byName = Map.groupBy(data ?? [], ({ nombre }) => toSearchText(nombre))
    return (name: string, cuit?: string) => {
      const isShared = (byName.get(toSearchText(name))?.length ?? 0) > 1
      // The CUIT comes first, because a long name is truncated.
      return isShared ? joinWithDots(cuit, name) : name
    }
  }, [data])
}
