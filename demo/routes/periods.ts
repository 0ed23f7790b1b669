import { periodRange } from '#kit/sections/periodRange.ts'
import { addDays, addMonths, daysBetween, isValidDay, monthOf, monthRange } from '#locale/calendar.ts'
import { monthsBetween } from '../company/calendar.ts'
import { refuse } from '../demo.ts'
import type { Filters } from './pageOf.ts'

export type DayRange = { desde: string; hasta: string }

function checkedRange({ desde, hasta }: Filters, today: string): DayRange {
  if ([desde, hasta].some((day) => day && !isValidDay(day))) refuse(400, 'Las fechas del período no son válidas.')
  const last = hasta || (desde && desde > today ? desde : today)
  const first = desde || `${monthOf(last)}-01`
  return first <= last ? { desde: first, hasta: last } : refuse(400, 'El período termina antes de empezar.')
}

/**
 * Null is all time. `desde` and `hasta` hold without `periodo` and with `rango`; a missing end is today, a missing
 * start the first of the month. Filters that name no period get the `automatic` one.
 */
export function periodOf(filters: Filters, today: string, automatic: string): DayRange | null {
  const { periodo, desde, hasta } = filters
  const named = periodo === 'rango' ? undefined : periodo
  if (!named && (desde || hasta)) return checkedRange(filters, today)
  const period = named || automatic
  return period === 'todo' ? null : (periodRange({ periodo: period }, today) ?? refuse(400, 'Ese período no existe.'))
}

/**
 * Whole months are compared with as many before them, a month's beginning with that of the last, anything else with
 * as many days. Only the days decide: a workspace sends them without `periodo`, and must get its widget's comparison.
 */
export function periodBefore({ desde, hasta }: DayRange): DayRange {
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

/** So many months for a trend, of which the last ends on this day. */
export const monthsUpTo = (hasta: string, count: number): DayRange => ({
  desde: `${addMonths(monthOf(hasta), 1 - count)}-01`,
  hasta,
})
