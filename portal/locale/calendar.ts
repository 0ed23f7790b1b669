// A day is a text like "2026-06-18", and a month a text like "2026-06". So no time zone can shift them.

export const MINUTE_MS = 60_000
export const HOUR_MS = 60 * MINUTE_MS
export const DAY_MS = 24 * HOUR_MS

const toUtcDay = (instant: number) => new Date(instant).toISOString().slice(0, 10)

/**
 * Returns today's date in Argentina, whatever the time zone of this PC. Use it for new documents, default periods and
 * overdue dates.
 */
export const businessToday = (now = Date.now()) => toUtcDay(now - 3 * HOUR_MS)

/** Returns the day of an instant in the time zone of this PC. */
export const toLocalDay = (instant: Date) => toUtcDay(instant.getTime() - instant.getTimezoneOffset() * 60_000)

export function isValidDay(day: string): boolean {
  const noon = Date.parse(`${day}T12:00:00Z`)
  return !Number.isNaN(noon) && toUtcDay(noon) === day
}

export const addDays = (day: string, days: number) => toUtcDay(Date.parse(day) + days * DAY_MS)
export const daysBetween = (from: string, to: string) => Math.round((Date.parse(to) - Date.parse(from)) / DAY_MS)
export const monthOf = (day: string) => day.slice(0, 7)

export function addMonths(month: string, months: number): string {
  const first = new Date(`${month}-01`)
  return monthOf(toUtcDay(first.setUTCMonth(first.getUTCMonth() + months)))
}

export function monthRange(month: string): { desde: string; hasta: string } {
  return { desde: `${month}-01`, hasta: addDays(`${addMonths(month, 1)}-01`, -1) }
}
