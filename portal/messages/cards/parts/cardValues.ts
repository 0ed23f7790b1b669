import { asList, asNumber, asText, isRecord } from '#base/values.ts'
import { formatMoney } from '#locale/formatNumbers.ts'

export const trimmed = (value: unknown) => asText(value).trim()

/** The texts of a list that are not blank. */
export const textsOf = (list: unknown) => asList(list).map(trimmed).filter(Boolean)

export const recordsOf = (list: unknown) => asList(list).filter(isRecord)

/** Currency units, in the region's currency unless one is named; "—" for what is no number. */
export const amountText = (amount: unknown, currency?: unknown) => formatMoney(asNumber(amount), asText(currency))

/** A word from the server may be "constructor", which every object has. */
export function lookUp<Entry>(table: Record<string, Entry>, key: unknown): Entry | undefined {
  return typeof key === 'string' && Object.hasOwn(table, key) ? table[key] : undefined
}
