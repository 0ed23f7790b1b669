import { useMemo } from 'react'

export type Paging<Answer, Row> = {
  /** Finds in an answer its rows, and how many rows and pages the whole list has. */
  read: (answer: Answer) => { rows: readonly Row[]; total: number; pages: number }
  /** `position` is the row's place within its page. */
  keyOf: (row: Row, position: number) => string | number
}

/** A row that slid from one page into the next while they were read stays where it came first. */
export function mergePages<Answer, Row>(answers: readonly Answer[], { read, keyOf }: Paging<Answer, Row>): Row[] {
  const byKey = new Map<string | number, Row>()
  for (const answer of answers) {
    for (const [position, row] of read(answer).rows.entries()) {
      const key = keyOf(row, position)
      if (!byKey.has(key)) byKey.set(key, row)
    }
  }
  return [...byKey.values()]
}

/** The rows of the pages that `usePagedList` holds, each once. Screens call that hook, not this one. */
export function useAccumulatedPages<Answer, Row>(answers: readonly Answer[] | undefined, paging: Paging<Answer, Row>) {
  // `paging` is no dependency: callers write it in place, and the list keeps its identity until a page changes.
  return useMemo(() => mergePages(answers ?? [], paging), [answers])
}
