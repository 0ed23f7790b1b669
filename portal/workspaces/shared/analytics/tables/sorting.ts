import type { SortState } from '#kit/table/sortRows.ts'
import { currentLocale } from '#locale/regions.ts'

/** A workspace's table is always sorted by something. */
export type Sort = NonNullable<SortState>

/** Where a missing figure stands: below every number, or with the zeros. */
export type Missing = 'lowest' | 'zero'

/** Ties keep the server's order in both directions. */
export function sortedBy<Row>(
  rows: readonly Row[],
  sortValue: (row: Row) => unknown,
  dir: Sort['dir'],
  missing: Missing,
) {
  const { compare } = new Intl.Collator(currentLocale())
  const figure = (value: unknown) => Number(value ?? (missing === 'zero' ? 0 : Number.NEGATIVE_INFINITY))
  const ascending = (a: unknown, b: unknown) =>
    typeof a === 'string' || typeof b === 'string' ? compare(`${a ?? ''}`, `${b ?? ''}`) : figure(a) - figure(b) || 0
  return rows.toSorted((a, b) => (dir === 'asc' ? 1 : -1) * ascending(sortValue(a), sortValue(b)))
}
