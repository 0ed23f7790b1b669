import { CONTENT_TOO_LARGE } from './error-messages.ts'

/** About three thousand pages of text. */
const MAX_CHARACTERS = 10_000_000
/** Added to the length of every value, since even an empty one needs memory. */
const CHARACTERS_PER_VALUE = 4

/**
 * Limits how much text one task may read. Even a small file can contain too much, because many cells can repeat a text
 * that is stored once. Call `take` for each text, and `spend` before joining or repeating texts.
 */
export function createTextAllowance() {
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

export type TextAllowance = ReturnType<typeof createTextAllowance>
