import { foldForSearch } from '#base/text.ts'

const REPEAT_SIMILARITY = 0.6

const textWords = (text: string) => new Set(foldForSearch(text).match(/[\p{L}\p{N}]{3,}/gu))

/** Returns the share of words that two texts have in common, from 0 to 1. */
export function textSimilarity(first: string, second: string): number {
  const [firstWords, secondWords] = [textWords(first), textWords(second)]
  if (!firstWords.size || !secondWords.size) return Number(first.trim().toLowerCase() === second.trim().toLowerCase())
  const shared = [...firstWords].filter((word) => secondWords.has(word)).length
  return shared / (firstWords.size + secondWords.size - shared)
}

/**
 * Returns the numbers and the negations ("no", "not") of a text. Two similar texts with different numbers or negations
 * have different meanings.
 */
const extractNumbersAndNegations = (text: string) => String(foldForSearch(text).match(/\d+|\b(?:no|nao|not)\b/g))

export const repeatsAnyText = (text: string, earlier: string[], threshold = REPEAT_SIMILARITY) =>
  earlier.some(
    (other) =>
      extractNumbersAndNegations(text) === extractNumbersAndNegations(other) &&
      textSimilarity(text, other) >= threshold,
  )
