import { useMemo } from 'react'

export type Paging<Answer, Row> = {
  /** Finds in an answer its rows, and how many rows and pages the whole list has. It may depend on nothing else. */
  read: (answer: Answer) => { rows: readonly Row[]; total: number; pages: number }
  /** `position` counts through all pages. For rows without an id it is key enough, and twins are then both kept. */
  keyOf: (row: Row, position: number) => string | number
}

/** A row that slid from one page into the next while they were read stays where it came first. */
export function mergePages<Answer, Row>(answers: readonly Answer[], { read, keyOf }: Paging<Answer, Row>): Row[] {
  const byKey = new Map<string | number, Row>()
  for (const [position, row] of answers.flatMap((answer) => read(answer).rows).entries()) {
    const key = keyOf(row, position)
    if (!byKey.has(key)) byKey.set(key, row)
  }
  return [...byKey.values()]
}

/** The rows of the pages that `usePagedList` holds, each once. Screens call that hook, not this one. */
export function useAccumulatedPages<Answer, Row>(answers: readonly Answer[] | undefined, paging: Paging<Answer, Row>) {
  // `paging` is no dependency: callers write it in place, and the list keeps its identity until a page changes.
  return useMemo(() => mergePages(answers ?? [], paging), [answers])
}
