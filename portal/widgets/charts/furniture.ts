// The properties that make every chart look like ours: `<XAxis {...CATEGORY_AXIS} dataKey="x" />`.
import { formatPeriod } from '#locale/formatDates.ts'
import { formatCompact } from '#locale/formatNumbers.ts'
import { chartColors } from './colours.ts'

const LABEL_GAP = 36
/** Between labels that all show. */
const MIN_LABEL_GAP = 8
const LETTER_WIDTH = 6.2
const MIN_NAME_LENGTH = 10

const formatTick = (value: number) => (Math.abs(value) >= 1000 ? formatCompact(value, 2) : String(Math.round(value)))

const ROUND_STEPS = [1, 1.5, 2, 2.5, 3, 4, 5, 6, 8, 10]

/** Whether `formatTick` writes it whole: 1.005.000 would read "1,01 M". */
function hasExactLabel(tick: number) {
  const size = Math.abs(tick)
  return size < 1000 || size % (1000 ** Math.floor(Math.log10(size) / 3) / 100) === 0
}

/** The narrowest range round the data that four round, whole steps divide. */
export function roundDomain([least, most]: readonly [number, number]): [number, number] {
  // At the foot of its axis a steady figure would look like zero.
  if (least === most && least) return domainWithZero([least, most])
  const decade = 10 ** Math.floor(Math.log10(Math.max((most - least) / 4, 1)))
  const steps = [1, 10, 100, 1000].flatMap((times) => ROUND_STEPS.map((step) => step * times * decade))
  const floorAt = (step: number) => Math.floor(least / step) * step
  const fitting = steps.filter((step) => Number.isInteger(step) && floorAt(step) + 4 * step >= most)
  const writable = fitting.find((step) => [0, 1, 2, 3, 4].every((index) => hasExactLabel(floorAt(step) + index * step)))
  const step = writable ?? fitting[0] ?? 1
  return [floorAt(step), floorAt(step) + 4 * step]
}

/** Columns are compared by their length, so their axis holds zero. */
const domainWithZero = ([least, most]: readonly [number, number]): [number, number] =>
  roundDomain([Math.min(0, least), Math.max(0, most)])

const AXIS = { axisLine: false, tickLine: false, tick: { fill: chartColors.muted, fontSize: 11 } }

export const CATEGORY_AXIS = { ...AXIS, tickMargin: 6, height: 26 }
export const VALUE_AXIS = {
  ...AXIS,
  width: 56,
  tickCount: 5,
  interval: 0,
  allowDecimals: false,
  niceTicks: 'adaptive',
  domain: domainWithZero,
  // A break would put "M" under its number.
  tickFormatter: (value: number) => formatTick(value).replace(/\s/g, '\u00a0'),
} as const
/** For a screen that speaks only Spanish, whose "M" and "k" do too, whatever the company's region. */
export const SPANISH_TICKS = { tickFormatter: (value: number) => formatCompact(value, 2, 'es-AR') }
export const GRID = { vertical: false, stroke: chartColors.line, strokeDasharray: '3 4', syncWithTicks: true }
export const ZERO_LINE = { y: 0, stroke: chartColors.line }
export const PLOT_MARGIN = { top: 12, right: 4, bottom: 0, left: -6 }

export const TOOLTIP = { isAnimationActive: false, filterNull: false, wrapperStyle: { zIndex: 5 } }
export const BAND_CURSOR = { fill: 'var(--color-hover)', stroke: 'none' }
export const LINE_CURSOR = { stroke: chartColors.muted, strokeDasharray: '3 4' }

export const COLUMN_CORNERS: [number, number, number, number] = [4, 4, 0, 0]
export const COLUMN = { radius: COLUMN_CORNERS, isAnimationActive: false }
export const MARKED_DOT = { r: 5, stroke: chartColors.surface, strokeWidth: 2 }

export const labelWidth = (label: string) => label.length * LETTER_WIDTH

/** A period as people read it. A name that is wider than its `step` along the axis is cut: the tooltip has it whole. */
export function keyLabel(key: string, step: number): string {
  const label = formatPeriod(key)
  const letters = Math.max(MIN_NAME_LENGTH, Math.floor((step - MIN_LABEL_GAP) / LETTER_WIDTH))
  return label !== key || label.length <= letters ? label : `${label.slice(0, letters - 1).trimEnd()}…`
}

/** The `interval` at which labels stand evenly and clear of each other. The library would measure every one of them. */
export function labelInterval(labels: string[], axisWidth: number): number {
  const widest = labels.reduce((most, label) => Math.max(most, labelWidth(label)), 0)
  // A few labels may stand closer, when that lets all of them be read.
  if (labels.length * (widest + MIN_LABEL_GAP) <= axisWidth) return 0
  return Math.ceil((labels.length * (widest + LABEL_GAP)) / Math.max(axisWidth, 1)) - 1
}
