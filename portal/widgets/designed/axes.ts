import type { DesignChannel } from '#core/api/visualizationRecords.ts'
import { DAY_MS } from '#locale/calendar.ts'
import { getLanguage } from '#locale/language.ts'
import { designedTexts } from '#locale/texts/designed.ts'
import { textsIn } from '#locale/translate.ts'
import { AXIS_ROOM, nonEmptyValuesOf, plotWidth, type SpecContext } from './specContext.ts'

type Axis = 'x' | 'y'

const MARGIN = 0.06
/** The width in pixels that each name needs on an axis if all names are rotated by 45 degrees. */
const ROTATED_LABEL_WIDTH = 16
/**
 * On an axis of two or three days, Vega adds ticks at noon despite `tickMinStep`. Hide their labels, which would repeat
 * the day.
 */
const WHOLE_DAYS = { tickMinStep: DAY_MS, labelExpr: "hours(datum.value) || minutes(datum.value) ? '' : datum.label" }

/** Returns axis options for short numbers. By default, Vega writes "4G" for 4,000,000,000, and "800m" for 0.8. */
export function shortNumberLabelOptions({ format }: DesignChannel) {
  if (format === 'percent') return { format: '.0%' }
  const thousandMillions = textsIn(getLanguage(), designedTexts)('designed.thousand_millions')
  const labelExpr = `abs(datum.value) < 1 ? format(datum.value, '~r') : replace(datum.label, 'G', ' ${thousandMillions}')`
  return { format: '~s', labelExpr }
}

export const isCategoryChannel = (channel?: DesignChannel) => channel?.type === 'nominal' || channel?.type === 'ordinal'

export const dateFormatOf = ({ dayColumns }: SpecContext, field: string) =>
  dayColumns.has(field) ? '%d-%m-%Y' : '%d-%m-%Y %H:%M'

/** Returns axis options that rotate the names if they do not fit side by side. */
function categoryLabelOptions(context: SpecContext, field: string) {
  const labels = [...new Set(nonEmptyValuesOf(context.rows, field).map(String))]
  const longest = labels.reduce((most, label) => Math.max(most, label.length), 0)
  const isRotated = labels.length * (6 * longest + 16) > context.width - AXIS_ROOM
  const fitRotated = labels.length * ROTATED_LABEL_WIDTH <= plotWidth(context)
  // Show all rotated names if they fit. Vega would hide most of them, because it assumes that they are as wide as
  // horizontal ones.
  return { labelLimit: 180, labelAngle: isRotated ? -45 : 0, labelOverlap: !(isRotated && fitRotated) }
}

export function buildAxis(context: SpecContext, axis: Axis, channel: DesignChannel) {
  const { field, type } = channel
  const common = {
    grid: axis === 'y' && type === 'quantitative',
    titlePadding: 16,
    labelPadding: 8,
    labelLimit: 140,
    labelOverlap: true,
    labelSeparation: isCategoryChannel(channel) ? 0 : axis === 'x' ? 20 : 4,
    tickCount: axis === 'y' ? 5 : Math.max(3, Math.floor(context.width / (context.design.facet ? 200 : 100))),
  }
  if (type === 'quantitative') return { ...common, ...shortNumberLabelOptions(channel) }
  if (type === 'temporal') {
    const dates = [...new Set(nonEmptyValuesOf(context.rows, field))].map((instant) => new Date(instant).toISOString())
    return {
      ...common,
      format: dateFormatOf(context, field),
      ...(context.dayColumns.has(field) && WHOLE_DAYS),
      // If there are only a few dates, label exactly those. Vega would label other dates, such as November 29 under the
      // bar for December.
      ...(countTimeSlots(context, field) <= common.tickCount && { values: dates }),
    }
  }
  return axis === 'x' ? { ...common, ...categoryLabelOptions(context, field) } : common
}

/** Returns the shortest time between two of the sorted instants, or a day if there is only one. */
function shortestTimeBetween(instants: number[]) {
  const gaps = instants.slice(1).map((instant, index) => instant - (instants[index] ?? 0))
  return gaps.length ? gaps.reduce((least, gap) => Math.min(least, gap)) : DAY_MS
}

/** Returns how many dates would fit on the axis if all were as close together as the two closest ones. */
export function countTimeSlots({ rows }: SpecContext, field: string) {
  const instants = [...new Set(nonEmptyValuesOf(rows, field).map(Number))].sort((a, b) => a - b)
  return 1 + ((instants.at(-1) ?? 0) - (instants[0] ?? 0)) / shortestTimeBetween(instants)
}

/** Returns a time scale with some room at both ends, so that the first and the last bar are not cut off. */
function buildTimeScale(instants: number[], first: number, last: number) {
  const halfStep = shortestTimeBetween(instants) / 2
  return { domain: [first - halfStep, last + halfStep].map((instant) => new Date(instant).toISOString()), nice: false }
}

function buildNumberScale(lowest: number, highest: number, includeZero: boolean) {
  const [low, high] = includeZero ? [Math.min(lowest, 0), Math.max(highest, 0)] : [lowest, highest]
  const margin = MARGIN * (high - low || Math.abs(high) || 1)
  return {
    domain: [includeZero && low === 0 ? 0 : low - margin, includeZero && high === 0 ? 0 : high + margin],
    nice: false,
    zero: includeZero,
  }
}

/** Returns a scale whose range contains the values of all layers, so that all layers and facets share it. */
export function buildScale({ design, rows }: SpecContext, axis: Axis, channel: DesignChannel) {
  if (isCategoryChannel(channel)) return undefined
  const along = design.layers
    .flatMap(({ encoding }) => [encoding[axis] ?? [], encoding[`${axis}2`] ?? []].flat())
    .filter(({ type }) => type === channel.type)
  const values = [...new Set(along.flatMap(({ field }) => nonEmptyValuesOf(rows, field).map(Number)))].sort(
    (a, b) => a - b,
  )
  const [lowest, highest] = [values[0], values.at(-1)]
  const temporal = channel.type === 'temporal'
  if (lowest === undefined || highest === undefined) return temporal ? undefined : { zero: channel.zero ?? true }
  if (temporal) return buildTimeScale(values, lowest, highest)
  return buildNumberScale(lowest, highest, !along.some(({ zero }) => zero === false))
}
