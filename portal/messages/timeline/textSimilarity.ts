import { foldText } from '#base/text.ts'

const REPEAT_SIMILARITY = 0.6

const textWords = (text: string) => new Set(foldText(text).match(/[\p{L}\p{N}]{3,}/gu))

/** Returns the share of words that two texts have in common, from 0 to 1. */
export function textSimilarity(one: string, other: string): number {
  const [these, those] = [textWords(one), textWords(other)]
  if (!these.size || !those.size) return Number(one.trim().toLowerCase() === other.trim().toLowerCase())
  const shared = [...these].filter((word) => those.has(word)).length
  return shared / (these.size + those.size - shared)
}

export const repeatsAnyText = (text: string, earlier: string[], threshold = REPEAT_SIMILARITY) =>
  earlier.some((other) => textSimilarity(text, other) >= threshold)
