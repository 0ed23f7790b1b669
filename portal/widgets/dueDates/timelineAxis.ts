import { clamp } from '#base/values.ts'
import type { TimelineData, TimelineItem } from '#core/api/treasuryRecords.ts'
import { daysBetween } from '#locale/calendar.ts'
import { sumOf } from '../valueFormats.ts'

const MIN_BAR_WIDTH = 1.2

type Axis = Pick<TimelineData, 'desde' | 'hasta'>

/** Returns the position of a day on the axis, from 0 to 100 percent. */
export const positionOnAxis = ({ desde, hasta }: Axis, day: string) =>
  clamp((100 * daysBetween(desde, day)) / Math.max(daysBetween(desde, hasta), 1), 0, 100)

/** Returns the position and width of a document's bar, in percent of the axis. */
export function barPosition(axis: Axis, { inicio, fin }: Pick<TimelineItem, 'inicio' | 'fin'>) {
  const left = Math.min(positionOnAxis(axis, inicio), 100 - MIN_BAR_WIDTH)
  return { left, width: Math.max(positionOnAxis(axis, fin) - left, MIN_BAR_WIDTH) }
}

/** Returns the total amount of the documents in these states. Null if none of them has an amount. */
export function sumAmountsInStates(items: TimelineItem[], states: string[]) {
  const amounts = items.flatMap(({ estado, importe }) => (states.includes(estado) ? (importe ?? []) : []))
  return amounts.length ? sumOf(amounts) : null
}
