import { capitalize } from '#base/text.ts'
import { isValidDay } from '#locale/calendar.ts'

export const HOME_ZONE = 'America/Argentina/Buenos_Aires'

function isKnownTimeZone(timeZone: string) {
  try {
    return Boolean(new Intl.DateTimeFormat('en', { timeZone }))
  } catch {
    return false
  }
}

/**
 * Returns the requested time zones that the browser knows, or else Argentina's. Formatting a time for an unknown zone
 * would throw an error.
 */
export function knownTimeZones(requested?: string[] | null): string[] {
  const known = [...new Set(requested)].filter(isKnownTimeZone)
  return known.length ? known : [HOME_ZONE]
}

export const clockZoneLabel = (zone: string) => (zone.split('/').at(-1) ?? '').split('_').map(capitalize).join(' ')

/**
 * Parses the target of a countdown. A date without a time means the end of that day in Argentina. The text must start
 * with an ISO date, because `Date.parse` would even accept "fin de 2026".
 */
export function parseClockTarget(text: string): number | undefined {
  if (!isValidDay(text.slice(0, 10))) return undefined
  const instant = Date.parse(isValidDay(text) ? `${text}T23:59:59-03:00` : text)
  return Number.isNaN(instant) ? undefined : instant
}

/** Splits the remaining time into days, hours and minutes, or on the last day into hours, minutes and seconds. */
export function splitRemainingTime(remainingMs: number): Array<[figure: string, unit: string]> {
  const seconds = Math.floor(remainingMs / 1000)
  const days = Math.floor(seconds / 86_400)
  const twoDigitsWithUnit = (value: number, unit: string): [string, string] => [
    String(Math.floor(value)).padStart(2, '0'),
    unit,
  ]
  const time = [twoDigitsWithUnit((seconds % 86_400) / 3600, 'h'), twoDigitsWithUnit((seconds % 3600) / 60, 'm')]
  return days ? [[String(days), 'd'], ...time] : [...time, twoDigitsWithUnit(seconds % 60, 's')]
}
