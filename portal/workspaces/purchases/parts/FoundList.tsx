import type { UseQueryResult } from '@tanstack/react-query'
import { type ComponentProps, type ReactNode, useMemo } from 'react'
import { finderOf } from '#base/text.ts'
import { ScreenState } from '#kit/loading/ScreenState.tsx'
import { currentData } from '../../shared/page/reading.ts'
import { TitledCard } from '../../shared/page/TitledCard.tsx'

/** The rows of a list in which the search occurs. `fieldsOf` is a constant. */
export function useFound<Row>(query: UseQueryResult<Row[]>, search: string, fieldsOf: (row: Row) => unknown[]) {
  const all = currentData(query)
  const rows = useMemo(() => {
    const finds = finderOf(search)
    return all?.filter((row) => finds(...fieldsOf(row)))
  }, [all, search, fieldsOf])
  return { query, rows, searching: Boolean(search) }
}

type Props<Row> = Omit<ComponentProps<typeof TitledCard>, 'children'> & {
  found: ReturnType<typeof useFound<Row>>
  empty: string
  notFound: string
  children: (rows: Row[]) => ReactNode
}

export function FoundList<Row>({ found, empty, notFound, children, ...card }: Props<Row>) {
  const { query, rows = [], searching } = found
  return (
    <TitledCard {...card}>
      <ScreenState query={query} isEmpty={() => !rows.length} empty={searching ? notFound : empty}>
        {() => children(rows)}
      </ScreenState>
    </TitledCard>
  )
}
