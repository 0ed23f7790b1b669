import { periodRange } from '#kit/sections/periodRange.ts'
import { addDays, addMonths, daysBetween, isValidDay, monthOf, monthRange } from '#locale/calendar.ts'
import { monthsBetween } from '../company/calendar.ts'
import { rejectRequest } from '../demo.ts'
import type { Filters } from './pageOf.ts'

export type DayRange = { desde: string; hasta: string }

function parseRange({ desde, hasta }: Filters, today: string): DayRange {
  if ([desde, hasta].some((day) => day && !isValidDay(day)))
    rejectRequest(400, 'Las fechas del período no son válidas.')
  const last = hasta || (desde && desde > today ? desde : today)
  const first = desde || `${monthOf(last)}-01`
  return first <= last ? { desde: first, hasta: last } : rejectRequest(400, 'El período termina antes de empezar.')
}

/**
 * Returns the period that `periodo` names, or null for all time. If `periodo` is missing or `rango`, returns the days
 * from `desde` to `hasta`. By default, `hasta` is today, and `desde` the first of the month of `hasta`. If both days are
 * missing, returns the default period.
 */
export function parsePeriod(filters: Filters, today: string, defaultPeriod: string): DayRange | null {
  const { periodo, desde, hasta } = filters
  const named = periodo === 'rango' ? undefined : periodo
  if (!named && (desde || hasta)) return parseRange(filters, today)
  const period = named || defaultPeriod
  return period === 'todo'
    ? null
    : (periodRange({ periodo: period }, today) ?? rejectRequest(400, 'Ese período no existe.'))
}

/**
 * Returns the earlier period to compare with. Whole months are compared with the same number of months before, the first
 * days of a month with the same days of the previous month, and other days with as many days before. Uses only the two
 * dates, because a workspace does not send the name of the period, but must get the same comparison as its widget.
 */
export function comparisonPeriod({ desde, hasta }: DayRange): DayRange {
  const dayBefore = addDays(desde, -1)
  const months = monthsBetween(desde, hasta) + 1
  const endsMonth = hasta === monthRange(monthOf(hasta)).hasta
  if (!desde.endsWith('-01') || !(endsMonth || months === 1)) {
    return { desde: addDays(dayBefore, -daysBetween(desde, hasta)), hasta: dayBefore }
  }
  const month = addMonths(monthOf(desde), -months)
  const sameDay = month + hasta.slice(7)
  return { desde: `${month}-01`, hasta: endsMonth || sameDay > dayBefore ? dayBefore : sameDay }
}

/** Returns the period of `count` months that ends on this day, for a trend. */
export const periodOfLastMonths = (hasta: string, count: number): DayRange => ({
  desde: `${addMonths(monthOf(hasta), 1 - count)}-01`,
  hasta,
})
