export const sumOf = <T>(items: readonly T[], amount: (item: T) => number) =>
  items.reduce((sum, item) => sum + amount(item), 0)

/** In the order of the keys: for days and months, the earliest first. */
export const groupedBy = <T>(items: readonly T[], keyOf: (item: T) => string) =>
  [...Map.groupBy(items, keyOf)].sort(([a], [b]) => a.localeCompare(b))

/** Of one day, the one added last comes first. */
export const newestFirst = <T>(items: readonly T[], dayOf: (item: T) => string) =>
  items.toReversed().sort((a, b) => Number(dayOf(b) > dayOf(a)) - Number(dayOf(b) < dayOf(a)))
