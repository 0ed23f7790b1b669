import { replaceGaps } from '#base/text.ts'
import { asList, asNumber, asText, isRecord } from '#base/values.ts'
import { formatMoney } from '#locale/formatNumbers.ts'

/**
 * Returns the text without spaces around it, reversing characters and large gaps. Use this for every text that the user
 * approves or sends. Otherwise "banco.com@evil.com" could look like "evil.com@banco.com", and several empty lines, or
 * spaces that fill whole lines, could put another bank account out of sight.
 */
export const trimmedText = (value: unknown) =>
  replaceGaps(asText(value), (gap) => (gap.length >= 100 || gap.split('\n').length > 3 ? '\n\n' : gap)).trim()

/** Returns the texts of a list that are not blank. */
export const nonBlankTexts = (list: unknown) => asList(list).map(trimmedText).filter(Boolean)

export const recordsOf = (list: unknown) => asList(list).filter(isRecord)

/**
 * Formats an amount in currency units. Without `currency`, uses the currency of the region. Returns "—" if there is no
 * number.
 */
export const formatAmount = (amount: unknown, currency?: unknown) => formatMoney(asNumber(amount), asText(currency))

/** Looks up a key sent by the server. Ignores inherited properties, since the key may be "constructor". */
export function lookUp<Entry>(table: Record<string, Entry>, key: unknown): Entry | undefined {
  return typeof key === 'string' && Object.hasOwn(table, key) ? table[key] : undefined
}
