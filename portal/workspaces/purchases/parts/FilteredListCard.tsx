import type { UseQueryResult } from '@tanstack/react-query'
import { type ComponentProps, type ReactNode, useMemo } from 'react'
import { createSearchMatcher } from '#base/text.ts'
import { ScreenState } from '#kit/loading/ScreenState.tsx'
import { TitledCard } from '../../shared/page/TitledCard.tsx'

/** Returns the rows that match the search. `fieldsOf` must be the same function on every render. */
export function useFilteredRows<Row>(query: UseQueryResult<Row[]>, search: string, fieldsOf: (row: Row) => unknown[]) {
  const all = query.data
  const rows = useMemo(() => {
    const matches = createSearchMatcher(search)
    return all?.filter((row) => matches(...fieldsOf(row)))
  }, [all, search, fieldsOf])
  return { query, rows, isSearching: Boolean(search) }
}

type Props<Row> = Omit<ComponentProps<typeof TitledCard>, 'children'> & {
  filtered: ReturnType<typeof useFilteredRows<Row>>
  empty: string
  notFound: string
  children: (rows: Row[]) => ReactNode
}

export function FilteredListCard<Row>({ filtered, empty, notFound, children, ...card }: Props<Row>) {
  const { query, rows = [], isSearching } = filtered
  return (
    <TitledCard {...card}>
      <ScreenState keepsData query={query} isEmpty={() => !rows.length} empty={isSearching ? notFound : empty}>
        {() => children(rows)}
      </ScreenState>
    </TitledCard>
  )
}
