import { replaceEqualDeep } from '@tanstack/react-query'
import { isRecord } from './values.ts'

/** By content, for whatever JSON can hold. */
export const areSame = (one: unknown, other: unknown) => Object.is(replaceEqualDeep(one, other), one)

const isPlainList = (value: unknown): value is unknown[] =>
  Array.isArray(value) && value.every((entry) => typeof entry !== 'object' || entry === null)

/**
 * What `mine` has changed of `base`, over `theirs`: field by field, and in a list of plain values entry by entry. Where
 * both have changed the same field, `mine` holds.
 */
export function merged<Value>(base: Value, mine: Value, theirs: Value): Value
export function merged(base: unknown, mine: unknown, theirs: unknown): unknown {
  if (areSame(mine, base)) return theirs
  if (isPlainList(base) && isPlainList(mine) && isPlainList(theirs)) {
    const kept = theirs.filter((entry) => mine.includes(entry) || !base.includes(entry))
    return [...kept, ...mine.filter((entry) => !base.includes(entry) && !theirs.includes(entry))]
  }
  if (isRecord(base) && isRecord(mine) && isRecord(theirs)) {
    const names = Object.keys({ ...theirs, ...mine })
    return Object.fromEntries(names.map((name) => [name, merged(base[name], mine[name], theirs[name])]))
  }
  return mine
}
