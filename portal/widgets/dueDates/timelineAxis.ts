import { clamp } from '#base/values.ts'
import type { TimelineData, TimelineItem } from '#core/api/treasuryRecords.ts'
import { daysBetween } from '#locale/calendar.ts'
import { sumOf } from '../valueFormats.ts'

const THINNEST_BAR = 1.2

type Axis = Pick<TimelineData, 'desde' | 'hasta'>

/** Returns a day's position in percent of the axis, from 0 to 100. */
export const positionOn = ({ desde, hasta }: Axis, day: string) =>
  clamp((100 * daysBetween(desde, day)) / Math.max(daysBetween(desde, hasta), 1), 0, 100)

export function barOn(axis: Axis, { inicio, fin }: Pick<TimelineItem, 'inicio' | 'fin'>) {
  const left = Math.min(positionOn(axis, inicio), 100 - THINNEST_BAR)
  return { left, width: Math.max(positionOn(axis, fin) - left, THINNEST_BAR) }
}

/** Sums up the documents in these states. Null if none of them has an amount. */
export function totalIn(items: TimelineItem[], states: string[]) {
  const amounts = items.flatMap(({ estado, importe }) => (states.includes(estado) ? (importe ?? []) : []))
  return amounts.length ? sumOf(amounts) : null
}
