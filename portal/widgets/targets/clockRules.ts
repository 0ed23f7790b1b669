import { capitalize } from '#base/text.ts'
import { isValidDay } from '#locale/calendar.ts'

export const HOME_ZONE = 'America/Argentina/Buenos_Aires'

function isKnownZone(timeZone: string) {
  try {
    return Boolean(new Intl.DateTimeFormat('en', { timeZone }))
  } catch {
    return false
  }
}

/** A zone that the platform does not know is left out: formatting it would take every clock down. */
export function clockZones(asked?: string[] | null): string[] {
  const known = [...new Set(asked)].filter(isKnownZone)
  return known.length ? known : [HOME_ZONE]
}

export const clockZoneLabel = (zone: string) => (zone.split('/').at(-1) ?? '').split('_').map(capitalize).join(' ')

/** A bare date is that day's last second in Argentina. Only ISO text counts: the platform reads a date into "fin de 2026". */
export function parseClockTarget(text: string): number | undefined {
  if (!isValidDay(text.slice(0, 10))) return undefined
  const instant = Date.parse(isValidDay(text) ? `${text}T23:59:59-03:00` : text)
  return Number.isNaN(instant) ? undefined : instant
}

/** Seconds only matter on the last day. */
export function countdownParts(remainingMs: number): Array<[figure: string, unit: string]> {
  const seconds = Math.floor(remainingMs / 1000)
  const days = Math.floor(seconds / 86_400)
  const part = (value: number, unit: string): [string, string] => [String(Math.floor(value)).padStart(2, '0'), unit]
  const time = [part((seconds % 86_400) / 3600, 'h'), part((seconds % 3600) / 60, 'm')]
  return days ? [[String(days), 'd'], ...time] : [...time, part(seconds % 60, 's')]
}
