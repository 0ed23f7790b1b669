import { formatNumber } from '#locale/formatNumbers.ts'
import { type Language, numberLocale } from '#locale/language.ts'
import { cardTexts } from '#locale/texts/cards.ts'
import { type TextKey, textsIn } from '#locale/translate.ts'
import { isoDateLabel } from '../../isoDateLabel.ts'
import { trimmed } from './cardValues.ts'

export type CardTextKey = TextKey<typeof cardTexts>
type Values = Record<string, string | number>

/** Also reads a day written DD-MM-YYYY. Empty for a missing date. */
function flexibleDateLabel(value: unknown, l: Language): string {
  return isoDateLabel(trimmed(value).replace(/^(\d\d)-(\d\d)-(\d{4})$/, '$3-$2-$1'), l)
}

/** The cards' translator, with their way of writing numbers, counts and dates. */
export function cardTextsIn(l: Language) {
  const t = textsIn(l, cardTexts)
  const number = (value: number) => formatNumber(value, 6, numberLocale(l))
  // A date is not split over two lines.
  const day = (value: unknown) => flexibleDateLabel(value, l).replaceAll(' ', '\u00a0')
  return Object.assign((key: CardTextKey, values?: Values) => t(key, values), {
    number,
    day,
    count: (key: CardTextKey, n: number, values?: Values) => t(key, { ...values, n: number(n) }),
    /** One date when both ends are the same, or only one is known. */
    period: (from: unknown, to: unknown) => [...new Set([day(from), day(to)])].filter(Boolean).join(' – '),
  })
}
