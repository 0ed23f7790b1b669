const NARROW_BELOW = 640

/**
 * If the table is so narrow that it must scroll sideways, moves the main columns next to the first one, so that they
 * are visible without scrolling.
 */
export function moveMainColumnFirst<Column>(
  columns: Column[],
  width: number,
  isMain: (column: Column) => unknown,
  fitsFrom = NARROW_BELOW,
) {
  if (!width || width >= fitsFrom) return columns
  const rankOf = (column: Column) => Number(column === columns[0] || Boolean(isMain(column)))
  return columns.toSorted((a, b) => rankOf(b) - rankOf(a))
}
