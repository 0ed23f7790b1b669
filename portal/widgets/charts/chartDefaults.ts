// Shared props that make all charts look alike: `<XAxis {...CATEGORY_AXIS} dataKey="x" />`.
import { formatPeriod } from '#locale/formatDates.ts'
import { formatCompact } from '#locale/formatNumbers.ts'
import { chartColors } from './colors.ts'

const COMFORTABLE_LABEL_GAP = 36
/** The smallest gap between two labels. If some labels must be skipped anyway, `COMFORTABLE_LABEL_GAP` applies. */
const MIN_LABEL_GAP = 8
const LETTER_WIDTH = 6.2
const MIN_NAME_LENGTH = 10

const formatAxisTick = (value: number) =>
  Math.abs(value) >= 1000 ? formatCompact(value, 2) : String(Math.round(value))

const ROUND_STEPS = [1, 1.5, 2, 2.5, 3, 4, 5, 6, 8, 10]

/** Whether `formatAxisTick` shows the value without rounding. False for 1,005,000, which would become "1,01 M". */
function isTickLabelExact(tick: number) {
  const size = Math.abs(tick)
  return size < 1000 || size % (1000 ** Math.floor(Math.log10(size) / 3) / 100) === 0
}

/** Returns the narrowest axis range that contains the data and has four equal steps between round, whole numbers. */
export function roundAxisRange([least, most]: readonly [number, number]): [number, number] {
  // Include zero if all values are the same. Otherwise they would be at the bottom of the axis and look like zero.
  if (least === most && least) return axisRangeWithZero([least, most])
  const decade = 10 ** Math.floor(Math.log10(Math.max((most - least) / 4, 1)))
  const steps = [1, 10, 100, 1000].flatMap((times) => ROUND_STEPS.map((step) => step * times * decade))
  const floorToStep = (step: number) => Math.floor(least / step) * step
  const fitting = steps.filter((step) => Number.isInteger(step) && floorToStep(step) + 4 * step >= most)
  const stepWithExactLabels = fitting.find((step) =>
    [0, 1, 2, 3, 4].every((index) => isTickLabelExact(floorToStep(step) + index * step)),
  )
  const step = stepWithExactLabels ?? fitting[0] ?? 1
  return [floorToStep(step), floorToStep(step) + 4 * step]
}

/** Returns an axis range that includes zero, because readers compare columns by their length. */
const axisRangeWithZero = ([least, most]: readonly [number, number]): [number, number] =>
  roundAxisRange([Math.min(0, least), Math.max(0, most)])

const AXIS = { axisLine: false, tickLine: false, tick: { fill: chartColors.muted, fontSize: 11 } }

export const CATEGORY_AXIS = { ...AXIS, tickMargin: 6, height: 26 }
export const VALUE_AXIS = {
  ...AXIS,
  width: 56,
  tickCount: 5,
  interval: 0,
  allowDecimals: false,
  niceTicks: 'adaptive',
  domain: axisRangeWithZero,
  // Use non-breaking spaces. Otherwise "M" could wrap to the line below its number.
  tickFormatter: (value: number) => formatAxisTick(value).replace(/\s/g, '\u00a0'),
} as const
/** Props for an axis on a screen that exists only in Spanish, whatever the region of the company is. */
export const SPANISH_TICK_PROPS = { tickFormatter: (value: number) => formatCompact(value, 2, 'es-AR') }
export const GRID = { vertical: false, stroke: chartColors.line, strokeDasharray: '3 4', syncWithTicks: true }
export const ZERO_LINE = { y: 0, stroke: chartColors.line }
export const PLOT_MARGIN = { top: 12, right: 4, bottom: 0, left: -6 }

export const TOOLTIP = { isAnimationActive: false, filterNull: false, wrapperStyle: { zIndex: 5 } }
export const BAND_CURSOR = { fill: 'var(--color-hover)', stroke: 'none' }
export const LINE_CURSOR = { stroke: chartColors.muted, strokeDasharray: '3 4' }

export const COLUMN_CORNERS: [number, number, number, number] = [4, 4, 0, 0]
export const COLUMN_PROPS = { radius: COLUMN_CORNERS, isAnimationActive: false }
export const MARKED_DOT = { r: 5, stroke: chartColors.surface, strokeWidth: 2 }

export const estimateLabelWidth = (label: string) => label.length * LETTER_WIDTH

/** Returns the axis label for a key. Periods are formatted. Long names are cut, and the tooltip shows them in full. */
export function formatAxisLabel(key: string, maxWidth: number): string {
  const label = formatPeriod(key)
  const letters = Math.max(MIN_NAME_LENGTH, Math.floor((maxWidth - MIN_LABEL_GAP) / LETTER_WIDTH))
  return label !== key || label.length <= letters ? label : `${label.slice(0, letters - 1).trimEnd()}…`
}

/**
 * Returns how many labels to skip between two visible ones, so that they do not overlap. This is faster than the chart
 * library, which measures every label.
 */
export function countLabelsToSkip(labels: string[], axisWidth: number): number {
  const widest = labels.reduce((most, label) => Math.max(most, estimateLabelWidth(label)), 0)
  // Show all labels if they fit with the smaller gap.
  if (labels.length * (widest + MIN_LABEL_GAP) <= axisWidth) return 0
  return Math.ceil((labels.length * (widest + COMFORTABLE_LABEL_GAP)) / Math.max(axisWidth, 1)) - 1
}
