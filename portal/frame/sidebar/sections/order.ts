/*
 * Pure functions on lists of keys, which return new arrays and leave their arguments unchanged.
 */
import { clamp } from '#base/values.ts'

const removeFromOrder = (order: readonly string[], key: string) => order.filter((other) => other !== key)

/**
 * `index` counts without the moved key: moving `a` to 1 in a, b, c gives b, a, c. An index of -1
 * becomes 0.
 */
export function moveToIndex(order: readonly string[], key: string, index: number): string[] {
  if (!order.includes(key)) return [...order]
  const rest = removeFromOrder(order, key)
  return rest.toSpliced(Number.isFinite(index) ? clamp(Math.trunc(index), 0, rest.length) : rest.length, 0, key)
}

/**
 * An unknown target, or the key itself, changes nothing.
 */
export function moveRelative(order: readonly string[], key: string, target: string, after: boolean): string[] {
  const index = removeFromOrder(order, key).indexOf(target)
  return index < 0 ? [...order] : moveToIndex(order, key, after ? index + 1 : index)
}

export const sameOrder = (a: readonly string[], b: readonly string[]) =>
  a.length === b.length && a.every((key, index) => key === b[index])

/** Sorts the items by `order`. Items that are missing in `order` follow at the end. */
export function orderItems<Item extends { key: string }>(items: readonly Item[], order: readonly string[]): Item[] {
  // Missing items share one index, and the stable sort keeps their sequence.
  const index = ({ key }: Item) => (order.includes(key) ? order.indexOf(key) : order.length)
  return items.toSorted((a, b) => index(a) - index(b))
}
