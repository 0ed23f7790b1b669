export const sumOf = <T>(items: readonly T[], amount: (item: T) => number) =>
  items.reduce((sum, item) => sum + amount(item), 0)

/** Groups the items and sorts the groups by key, so that days and months come in order. */
export const groupAndSortByKey = <T>(items: readonly T[], keyOf: (item: T) => string) =>
  [...Map.groupBy(items, keyOf)].sort(([a], [b]) => a.localeCompare(b))

/** Sorts the items by day, newest first. Within a day, the item that was added last comes first. */
export const sortNewestFirst = <T>(items: readonly T[], dayOf: (item: T) => string) =>
  items.toReversed().sort((a, b) => Number(dayOf(b) > dayOf(a)) - Number(dayOf(b) < dayOf(a)))
