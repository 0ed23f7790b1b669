import { useMemo } from 'react'

export type Paging<Reply, Row> = {
  /**
   * Returns the rows of a response, and how many rows and pages the whole list has. The result must depend only on the
   * response, because it is cached.
   */
  parsePage: (response: Reply) => { rows: readonly Row[]; total: number; pages: number }
  /**
   * `position` is the index of the row in the whole list. Use it as the key of rows without an id, so that equal rows
   * are all kept.
   */
  keyOf: (row: Row, position: number) => string | number
}

/**
 * Joins the rows of all pages. If a row has moved to the next page between two requests, it is in both pages. Then only
 * the first one is kept.
 */
export function mergePages<Reply, Row>(responses: readonly Reply[], { parsePage, keyOf }: Paging<Reply, Row>): Row[] {
  const byKey = new Map<string | number, Row>()
  for (const [position, row] of responses.flatMap((response) => parsePage(response).rows).entries()) {
    const key = keyOf(row, position)
    if (!byKey.has(key)) byKey.set(key, row)
  }
  return [...byKey.values()]
}

/** Returns the rows of all loaded pages, without duplicates. Screens use `usePagedList`, which calls this hook. */
export function useAccumulatedPages<Reply, Row>(responses: readonly Reply[] | undefined, paging: Paging<Reply, Row>) {
  // Leave `paging` out of the dependencies, because callers create a new object at every render. The returned array
  // must stay the same until a page changes.
  return useMemo(() => mergePages(responses ?? [], paging), [responses])
}
