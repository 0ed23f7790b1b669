import { replaceEqualDeep } from '@tanstack/react-query'
import { isRecord } from './values.ts'

/** Compares JSON values by content. */
export const isDeepEqual = (first: unknown, second: unknown) => Object.is(replaceEqualDeep(first, second), first)

const isListOfPrimitives = (value: unknown): value is unknown[] =>
  Array.isArray(value) && value.every((entry) => typeof entry !== 'object' || entry === null)

/**
 * Returns a list's rows by id, or undefined if a row has no id. The "#" before each id keeps the order of the rows,
 * because JavaScript sorts numeric keys.
 */
const indexRowsById = (value: unknown) =>
  Array.isArray(value) && value.every((row) => isRecord(row) && row.id)
    ? Object.fromEntries(value.map((row) => [`#${row.id}`, row]))
    : undefined

/**
 * Applies the changes between `base` and `mine` to `theirs`: field by field, and entry by entry for lists of plain
 * values or of rows with an `id`. If both sides have changed the same field, `mine` wins.
 */
export function threeWayMerge<Value>(base: Value, mine: Value, theirs: Value): Value
export function threeWayMerge(base: unknown, mine: unknown, theirs: unknown): unknown {
  if (isDeepEqual(mine, base)) return theirs
  // Return `mine` as it is. The merge below would lose a new order of a list.
  if (isDeepEqual(theirs, base)) return mine
  if (isListOfPrimitives(base) && isListOfPrimitives(mine) && isListOfPrimitives(theirs)) {
    const kept = theirs.filter((entry) => mine.includes(entry) || !base.includes(entry))
    return [...kept, ...mine.filter((entry) => !base.includes(entry) && !theirs.includes(entry))]
  }
  const [before, own, others] = [base, mine, theirs].map(indexRowsById)
  if (before && own && others) return Object.values(threeWayMerge(before, own, others)).filter(Boolean)
  if (isRecord(base) && isRecord(mine) && isRecord(theirs)) {
    const names = Object.keys({ ...theirs, ...mine })
    return Object.fromEntries(names.map((name) => [name, threeWayMerge(base[name], mine[name], theirs[name])]))
  }
  return mine
}
