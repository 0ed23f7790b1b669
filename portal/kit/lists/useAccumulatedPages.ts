import { useMemo } from 'react'

export type Paging<Reply, Row> = {
  /**
   * Returns the rows of a response, and how many rows and pages the whole list has. The result must depend only on the
   * response, because it is cached.
   */
  parsePage: (response: Reply) => { rows: readonly Row[]; total: number; pages: number }
  /**
   * `position` counts through all pages. For rows without an id it can serve as the key, so that duplicates are kept.
   */
  keyOf: (row: Row, position: number) => string | number
}

/**
 * Joins the rows of all pages. If a row has moved to the next page between two requests, only its first occurrence is
 * kept.
 */
export function mergePages<Reply, Row>(responses: readonly Reply[], { parsePage, keyOf }: Paging<Reply, Row>): Row[] {
  const byKey = new Map<string | number, Row>()
  for (const [position, row] of responses.flatMap((response) => parsePage(response).rows).entries()) {
    const key = keyOf(row, position)
    if (!byKey.has(key)) byKey.set(key, row)
  }
  return [...byKey.values()]
}

/** Returns the rows of all pages of `usePagedList`, each once. Screens call that hook and not this one. */
export function useAccumulatedPages<Reply, Row>(responses: readonly Reply[] | undefined, paging: Paging<Reply, Row>) {
  // `paging` is not a dependency: callers create a new object for every render, but the rows must stay the same array
  // until a page changes.
  return useMemo(() => mergePages(responses ?? [], paging), [responses])
}
