import { joinWithDots } from '#base/text.ts'
import { asRecord, asText, parseJson } from '#base/values.ts'
import { isValidDay, toLocalDay } from './calendar.ts'
import { MISSING } from './formatNumbers.ts'
import { numberLocale, pickByLanguage } from './language.ts'

type DateInput = string | number | Date | null | undefined

const MONTH_ABBREVIATIONS = ['ene', 'feb', 'mar', 'abr', 'may', 'jun', 'jul', 'ago', 'sep', 'oct', 'nov', 'dic']

const ISO_DAY = /^\d{4}-\d{2}-\d{2}$/
const ISO_INSTANT = /^\d{4}-\d{2}-\d{2}T\d{2}:\d{2}(:\d{2}(\.\d+)?)?(Z|[+-]\d{2}:?\d{2})$/

const padToTwoDigits = (value: number) => String(value).padStart(2, '0')

/** Formats the day at the beginning of an ISO text. Ignores the time and the time zone after it. */
export function formatDate(value: string | null | undefined): string {
  if (typeof value !== 'string') return MISSING
  const [, year, month, day] = /^(\d{4})-(\d{2})-(\d{2})(?:$|[T ])/.exec(value) ?? []
  return day ? `${day}/${month}/${year}` : value
}

export const formatDateOrEmpty = (value: string | null | undefined) => (value ? formatDate(value) : '')
export const formatDateRange = (from?: string | null, to?: string | null) => `${formatDate(from)} – ${formatDate(to)}`

function toInstant(value: DateInput): Date | undefined {
  if (value == null) return undefined
  // JavaScript reads a day without a time as midnight in UTC. In the Americas, this is still the day before. So add a
  // time.
  const instant = new Date(typeof value === 'string' && ISO_DAY.test(value) ? `${value}T00:00` : value)
  return Number.isNaN(instant.getTime()) ? undefined : instant
}

/** Formats a day, or the day of an instant in the time zone of this PC. */
export function formatAnyDate(value: DateInput): string {
  if (typeof value === 'string' && ISO_DAY.test(value)) return formatDate(value)
  const instant = toInstant(value)
  return instant ? formatDate(toLocalDay(instant)) : MISSING
}

/**
 * Formats the day on which something was recorded, in the time zone of this PC. If the time is midnight in UTC, only
 * the day is known, and no time zone applies.
 */
export const formatRecordedDay = (value: string) =>
  /T00:00(:00(\.0+)?)?(Z|\+00:00)$/.test(value) ? formatDate(value) : formatAnyDate(value)

/** Formats a day with the full name of the month: "5 de marzo de 2026". */
export const formatLongDate = (value: DateInput) =>
  toInstant(value)?.toLocaleDateString(numberLocale(), { day: 'numeric', month: 'long', year: 'numeric' }) ?? MISSING

/** Formats a day and time as "18/06/2026 14:30", in every language and region. */
export function formatDateTime(value: DateInput): string {
  const instant = toInstant(value)
  if (!instant) return MISSING
  return `${formatAnyDate(instant)} ${padToTwoDigits(instant.getHours())}:${padToTwoDigits(instant.getMinutes())}`
}

/** Formats a day like "2026-06-18", or an instant with a time zone. Returns undefined for any other text. */
export function formatIsoValue(text: string): string | undefined {
  const value = text.trim()
  if (ISO_DAY.test(value)) return formatDate(value)
  return ISO_INSTANT.test(value) && toInstant(value) ? formatDateTime(value) : undefined
}

/** Formats the key of a day, a month or a week: "2024-03" becomes "mar 24", "2024-S07" becomes "sem 07 24". */
export function formatPeriod(key: string): string {
  if (ISO_DAY.test(key)) return formatDate(key)
  const [, year, week, number] = /^\d{2}(\d{2})-(S?)(\d{2})$/.exec(key) ?? []
  if (week) return `sem ${number} ${year}`
  const month = MONTH_ABBREVIATIONS[Number(number) - 1]
  return month ? `${month} ${year}` : key
}

/** Returns "45 s", "2:05" or "1:02:05". */
export function formatDuration(seconds: number): string {
  const whole = Number.isFinite(seconds) ? Math.max(0, Math.floor(seconds)) : 0
  if (whole < 60) return `${whole} s`
  const minutes = Math.floor(whole / 60)
  const hoursAndMinutes = minutes < 60 ? minutes : `${Math.floor(minutes / 60)}:${padToTwoDigits(minutes % 60)}`
  return `${hoursAndMinutes}:${padToTwoDigits(whole % 60)}`
}

/** Parses "18/06/2026" or "18-06-2026" into an ISO day. Returns undefined if there is no such day. */
export function parseDisplayDate(text: string): string | undefined {
  const [, day, , month, year] = /^(\d{2})([/-])(\d{2})\2(\d{4})$/.exec(text) ?? []
  const candidate = `${year}-${month}-${day}`
  return year && isValidDay(candidate) ? candidate : undefined
}

const TYPED_DATE_FORMS = [
  /^(?<year>\d{4})-(?<month>\d{2})-(?<day>\d{2})$/,
  /^(?<day>\d{1,2})[/.\- ](?<month>\d{1,2})[/.\- ](?<year>\d{4})$/,
  /^(?<day>\d{2})(?<month>\d{2})(?<year>\d{4})$/,
]

/**
 * Parses a date in any form that users type or paste, such as "5-6-2026", "05062026" or "2026-06-05". The year must
 * have four digits, because a guess could be wrong.
 */
export function parseTypedDate(text: string): string | undefined {
  const parts = TYPED_DATE_FORMS.map((pattern) => pattern.exec(text.trim())?.groups).find(Boolean)
  if (!parts?.day || !parts.month) return undefined
  const candidate = `${parts.year}-${parts.month.padStart(2, '0')}-${parts.day.padStart(2, '0')}`
  return isValidDay(candidate) ? candidate : undefined
}

export const formatHour = (hour: number) => `${padToTwoDigits(hour)}:00`

/** Formats the day of an instant in UTC. For records that the server assigns to days in UTC. */
export const formatUtcDate = (value: DateInput) => formatDate(toInstant(value)?.toISOString())

/** Describes the parameters of a job: its period, and whether it was only a test. `json` contains the parameters. */
export function describeRunParams(json: string | null | undefined, language = 'es'): string {
  const { desde, hasta, modo } = asRecord(parseJson(json))
  const period = desde && hasta && formatDateRange(asText(desde), asText(hasta))
  const mode = modo === 'simulacion' && pickByLanguage(language, 'prueba', 'test', 'teste')
  return joinWithDots(period, mode)
}
