const NARROW_BELOW = 640

/** Where a table of this width must scroll sideways, its main figure stands next to its first column, in sight. */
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
