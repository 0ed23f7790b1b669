import { replaceEqualDeep } from '@tanstack/react-query'
import { isRecord } from './values.ts'

/** By content, for whatever JSON can hold. */
export const areSame = (one: unknown, other: unknown) => Object.is(replaceEqualDeep(one, other), one)

const isPlainList = (value: unknown): value is unknown[] =>
  Array.isArray(value) && value.every((entry) => typeof entry !== 'object' || entry === null)

/** The sign keeps numbers from being put in order. */
const rowsById = (value: unknown) =>
  Array.isArray(value) && value.every((row) => isRecord(row) && row.id)
    ? Object.fromEntries(value.map((row) => [`#${row.id}`, row]))
    : undefined

/**
 * What `mine` has changed of `base`, over `theirs`: field by field, and in a list entry by entry, if its entries are plain
 * values or have an `id`. Where both have changed the same field, `mine` holds.
 */
export function merged<Value>(base: Value, mine: Value, theirs: Value): Value
export function merged(base: unknown, mine: unknown, theirs: unknown): unknown {
  if (areSame(mine, base)) return theirs
  // A mere change of order, too.
  if (areSame(theirs, base)) return mine
  if (isPlainList(base) && isPlainList(mine) && isPlainList(theirs)) {
    const kept = theirs.filter((entry) => mine.includes(entry) || !base.includes(entry))
    return [...kept, ...mine.filter((entry) => !base.includes(entry) && !theirs.includes(entry))]
  }
  const [before, own, others] = [base, mine, theirs].map(rowsById)
  if (before && own && others) return Object.values(merged(before, own, others)).filter(Boolean)
  if (isRecord(base) && isRecord(mine) && isRecord(theirs)) {
    const names = Object.keys({ ...theirs, ...mine })
    return Object.fromEntries(names.map((name) => [name, merged(base[name], mine[name], theirs[name])]))
  }
  return mine
}
