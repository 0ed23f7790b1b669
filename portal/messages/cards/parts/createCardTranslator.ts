import { formatNumber } from '#locale/formatNumbers.ts'
import { type Language, numberLocale } from '#locale/language.ts'
import { cardTexts } from '#locale/texts/cards.ts'
import { type TextKey, textsIn } from '#locale/translate.ts'
import { isoDateLabel } from '../../isoDateLabel.ts'
import { trimmedText } from './cardValues.ts'

export type CardTextKey = TextKey<typeof cardTexts>
type Values = Record<string, string | number>

/** Formats a date in the form YYYY-MM-DD or DD-MM-YYYY. Returns an empty text for a missing date. */
function flexibleDateLabel(value: unknown, l: Language): string {
  return isoDateLabel(trimmedText(value).replace(/^(\d\d)-(\d\d)-(\d{4})$/, '$3-$2-$1'), l)
}

/** Returns the translation function for cards. It also has functions that format numbers, counts and dates. */
export function createCardTranslator(l: Language) {
  const t = textsIn(l, cardTexts)
  const number = (value: number) => formatNumber(value, 6, numberLocale(l))
  // Keep a date on one line.
  const day = (value: unknown) => flexibleDateLabel(value, l).replaceAll(' ', '\u00a0')
  return Object.assign((key: CardTextKey, values?: Values) => t(key, values), {
    number,
    day,
    count: (key: CardTextKey, n: number, values?: Values) => t(key, { ...values, n: number(n) }),
    /** Formats a period. Returns one date if both ends are the same, or if only one is known. */
    period: (from: unknown, to: unknown) => [...new Set([day(from), day(to)])].filter(Boolean).join(' – '),
  })
}
