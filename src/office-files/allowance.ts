import { CONTENT_TOO_LARGE } from './error-messages.ts'

/** Some three thousand pages. */
const MAX_CHARACTERS = 10_000_000
/** An empty value takes room too. */
const CHARACTERS_PER_VALUE = 4

/**
 * What one reading may hold. The limits of the package do not bound it, since a text that is stored once can be read
 * any number of times, and each time is a copy on the main thread. It is spent before a text is joined or multiplied.
 */
export function createAllowance() {
  let left = MAX_CHARACTERS

  function spend(letters: number) {
    left -= letters
    if (left < 0) throw new Error(CONTENT_TOO_LARGE)
  }

  function take<Value extends string | null | undefined>(value: Value) {
    spend((value?.length ?? 0) + CHARACTERS_PER_VALUE)
    return value
  }

  return { spend, take }
}

export type Allowance = ReturnType<typeof createAllowance>
