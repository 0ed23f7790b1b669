export const sumOf = <T>(items: readonly T[], amount: (item: T) => number) =>
  items.reduce((sum, item) => sum + amount(item), 0)

/** In the order of the keys: for days and months, the earliest first. */
export const groupedBy = <T>(items: readonly T[], keyOf: (item: T) => string) =>
  [...Map.groupBy(items, keyOf)].sort(([a], [b]) => a.localeCompare(b))
