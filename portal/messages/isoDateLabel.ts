import { isValidDay } from '#locale/calendar.ts'
import { type Language, numberLocale } from '#locale/language.ts'

/**
 * Formats an ISO date as "5 ene 2024" or "Jan 5, 2024". Returns any other text unchanged. `language` can also be a
 * boolean: `true` for Spanish, `false` for English.
 */
export function isoDateLabel(value: string, language: Language | boolean): string {
  if (!isValidDay(value)) return value
  const english = language === 'en' || language === false
  const style = { day: 'numeric', month: 'short', year: 'numeric', timeZone: 'UTC' } as const
  const format = new Intl.DateTimeFormat(numberLocale(english ? 'en' : 'es'), style)
  if (english) return format.format(new Date(value))
  const parts = format.formatToParts(new Date(value))
  return ['day', 'month', 'year']
    .map((type) => parts.find((part) => part.type === type)?.value.replace(/\.$/, ''))
    .join(' ')
}
