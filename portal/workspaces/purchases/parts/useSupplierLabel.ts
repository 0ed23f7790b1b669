import { useQuery } from '@tanstack/react-query'
import { useMemo } from 'react'
import { joinWithDots, searchWords } from '#base/text.ts'
import { suppliersQuery } from '../queries.ts'

/** Reduces a name to its letters and digits, because nobody notices the difference between "Sur SA" and "Sur S.A.". */
const comparableName = (name: string) => searchWords(name).replaceAll(' ', '')

/**
 * Returns a function that adds the CUIT to a supplier's name if several suppliers have this name. Otherwise a stranger
 * whose invoice was entered under the name of a known supplier could get the payment.
 */
export function useSupplierLabel() {
  const { data } = useQuery(suppliersQuery)
  return useMemo(() => {
    const byName = Map.groupBy(data ?? [], ({ nombre }) => comparableName(nombre))
    return (name: string, cuit?: string) => {
      const isShared = (byName.get(comparableName(name))?.length ?? 0) > 1
      // The CUIT comes first, because a long name is truncated.
      return isShared ? joinWithDots(cuit, name) : name
    }
  }, [data])
}
