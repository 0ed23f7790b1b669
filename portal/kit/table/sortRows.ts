import type { DataTableColumn } from './columns.ts'

export type SortState = { key: string; dir: 'asc' | 'desc' } | null

const collator = new Intl.Collator('es', { numeric: true, sensitivity: 'base' })

/**
 * Returns the sorting after a click on a header. The order is ascending, descending, unsorted. With `first`, only the
 * two directions alternate.
 */
export function nextSortState(current: SortState, key: string, first?: 'asc' | 'desc'): SortState {
  if (current?.key !== key) return { key, dir: first ?? 'asc' }
  if (current.dir === 'asc') return { key, dir: 'desc' }
  return first ? { key, dir: 'asc' } : null
}

const isEmpty = (value: unknown) => value == null || value === ''

function compareValues(a: unknown, b: unknown): number {
  return typeof a === 'number' && typeof b === 'number' ? a - b || 0 : collator.compare(String(a), String(b))
}

/** Returns the sorted rows. Empty values are last in both directions. Rows with equal values keep their order. */
export function sortRows<Row>(
  rows: readonly Row[],
  columns: readonly Pick<DataTableColumn<Row>, 'key' | 'sort'>[],
  state: SortState | undefined,
): readonly Row[] {
  const sortValue = columns.find(({ key }) => key === state?.key)?.sort
  if (!sortValue) return rows
  const direction = state?.dir === 'desc' ? -1 : 1
  const valued = rows.map((row) => ({ row, value: sortValue(row) }))
  const filled = valued
    .filter(({ value }) => !isEmpty(value))
    .sort((a, b) => direction * compareValues(a.value, b.value))
  return [...filled, ...valued.filter(({ value }) => isEmpty(value))].map(({ row }) => row)
}
