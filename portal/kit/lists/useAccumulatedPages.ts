import { useLayoutEffect, useMemo, useRef } from 'react'

type Arrival<Row> = {
  /** Stands for the filters: a new value starts a new list. */
  resetKey: string
  /** The page that the screen asks for, from 1. */
  page: number
  /** The page that `rows` belong to, as the server reports it. */
  dataPage?: number | null
  rows?: readonly Row[] | null
}

/** Pages that follow each other without a gap, the first being page `first`. */
type Held<Row> = { resetKey: string; first: number; pages: ReadonlyArray<readonly Row[]> }

function merge<Row>(
  held: Held<Row> | undefined,
  { resetKey, page, dataPage, rows }: Arrival<Row>,
): Held<Row> | undefined {
  // Without its first page nothing is left of a list: what was held may have been the previous filters' stand-in.
  if (!rows && page === 1) return undefined
  const kept = held?.resetKey === resetKey && held.first <= page ? held : undefined
  const arrived = dataPage ?? page
  if (!rows || arrived > page) return kept
  const laterPagesDropped = page === 1 && kept?.pages.length !== 1
  if (!kept || laterPagesDropped) return { resetKey, first: arrived, pages: [rows] }
  const place = arrived - kept.first
  if (place < 0 || place > kept.pages.length || kept.pages[place] === rows) return kept
  return { ...kept, pages: kept.pages.toSpliced(place, 1, rows) }
}

/**
 * The rows of every page loaded under the current filters, each once. Only the next page is added, and a page that is
 * fetched again replaces its own rows. `keyOf` gets a row's position within its page.
 */
export function useAccumulatedPages<Row>(
  input: Arrival<Row> & { keyOf: (row: Row, position: number) => string | number },
): Row[] {
  const committed = useRef<Held<Row>>(undefined)
  const held = merge(committed.current, input)
  useLayoutEffect(() => {
    committed.current = held
  })

  // `keyOf` is no dependency: callers write it in place, and the list keeps its identity until a page changes.
  return useMemo(() => {
    const byKey = new Map<string | number, Row>()
    for (const rows of held?.pages ?? []) {
      for (const [position, row] of rows.entries()) {
        const key = input.keyOf(row, position)
        if (!byKey.has(key)) byKey.set(key, row)
      }
    }
    return [...byKey.values()]
  }, [held])
}
