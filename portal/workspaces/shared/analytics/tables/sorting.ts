import type { SortState } from '#kit/table/sortRows.ts'
import { currentLocale } from '#locale/regions.ts'

/** The sort order of a workspace's table. Unlike other tables, it always has one. */
export type Sort = NonNullable<SortState>

/** Whether missing figures are sorted below every number, or as 0. */
export type MissingFigureOrder = 'lowest' | 'zero'

/** Sorts rows by text or number. Equal rows keep the server's order in both directions. */
export function sortByValue<Row>(
  rows: readonly Row[],
  sortValue: (row: Row) => unknown,
  dir: Sort['dir'],
  missing: MissingFigureOrder,
) {
  const { compare } = new Intl.Collator(currentLocale())
  const figure = (value: unknown) => Number(value ?? (missing === 'zero' ? 0 : Number.NEGATIVE_INFINITY))
  const ascending = (a: unknown, b: unknown) =>
    typeof a === 'string' || typeof b === 'string' ? compare(`${a ?? ''}`, `${b ?? ''}`) : figure(a) - figure(b) || 0
  return rows.toSorted((a, b) => (dir === 'asc' ? 1 : -1) * ascending(sortValue(a), sortValue(b)))
}
