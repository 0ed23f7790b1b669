// Names of months and weekdays. All dates are parsed and formatted in UTC, so that the PC's time zone never shifts a
// day.
import { capitalize } from '#base/text.ts'
import { addDays, addMonths, daysBetween, isValidDay, monthRange } from './calendar.ts'
import { numberLocale } from './language.ts'
import { currentLocale } from './regions.ts'

/** A sample week, from Monday to Sunday. */
export const SAMPLE_WEEK = Array.from({ length: 7 }, (_, offset) => addDays('2024-01-01', offset))

/** A cache, because creating a format takes as long as rendering a whole card. */
const formats = new Map<string, Intl.DateTimeFormat>()

/** Returns a function that formats ISO days or months. */
export function createDateFormatter(locale: string, options: Intl.DateTimeFormatOptions) {
  const key = JSON.stringify([locale, options])
  const format = formats.get(key) ?? new Intl.DateTimeFormat(locale, { ...options, timeZone: 'UTC' })
  formats.set(key, format)
  return (iso: string) => format.format(new Date(iso))
}

/**
 * Returns the days of a month for a calendar with weeks from Monday to Sunday. Cells before the first day and after the
 * last day are null.
 */
export function monthGridCells(month: string): Array<string | null> {
  const { desde, hasta } = monthRange(month)
  const emptyCells = (new Date(desde).getUTCDay() + 6) % 7
  const days = daysBetween(desde, hasta) + 1
  return Array.from({ length: Math.ceil((emptyCells + days) / 7) * 7 }, (_, cell) =>
    cell >= emptyCells && cell < emptyCells + days ? addDays(desde, cell - emptyCells) : null,
  )
}

/** The names of the weekdays, from Monday to Sunday. */
export function weekdayNames(language?: string): string[] {
  return SAMPLE_WEEK.map(createDateFormatter(numberLocale(language), { weekday: 'long' })).map(capitalize)
}

/** Returns the short name of a weekday, such as "mié". Returns an empty text if `day` is not a day. */
export const weekdayLabel = (day: string, locale = currentLocale()) =>
  isValidDay(day) ? createDateFormatter(locale, { weekday: 'short' })(day).replace('.', '') : ''

/** `month` counts from 1. */
export function monthName(year: number, month: number, language?: string): string {
  return capitalize(createDateFormatter(numberLocale(language), { month: 'long' })(addMonths(`${year}-01`, month - 1)))
}

function formatMonthAndYear(key: string, locale: string, month: 'short' | 'long'): string {
  return isValidDay(`${key}-01`) ? createDateFormatter(locale, { month, year: 'numeric' })(key) : key
}

/** Formats a month, such as "nov 2026". Returns any other text unchanged. */
export const monthLabel = (key: string, locale = currentLocale()) => formatMonthAndYear(key, locale, 'short')

/** Formats a month, such as "noviembre de 2026". Returns any other text unchanged. */
export const longMonthLabel = (key: string, locale = currentLocale()) => formatMonthAndYear(key, locale, 'long')
