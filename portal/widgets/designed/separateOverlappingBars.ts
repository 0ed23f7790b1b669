import type { DesignChannel } from '#core/api/visualizationRecords.ts'
import { isCategoryChannel } from './axes.ts'
import type { SpecContext } from './specContext.ts'

type LayerSpec = { mark: { type: string; size?: number; opacity: number }; encoding: object }
type Channels = Partial<Record<string, DesignChannel & { datum?: string }>>

/** The name of a computed column. The parentheses prevent a conflict with the columns of a design. */
const POSITION = '(position)'
/** The kinds of marks that can annotate a bar, for example with a text or with a line at its goal. */
const MARKS_AT_BARS = ['text', 'tick', 'rule']

/**
 * A bar covers another one if both have the same `start`: they begin at the same point and grow in the same direction.
 */
type Bar = { layer: LayerSpec; series: string | number | null; length: number; start: string }

/**
 * Returns the channels for the place, the length and the series of a layer's bars. Returns undefined for a layer
 * without bars, and for bars that show ranges or have no series.
 */
function channelsOfBars({ mark, encoding }: LayerSpec) {
  const { x, y, x2, y2, color } = encoding as Channels
  if (mark.type !== 'bar' || !x || !y || x2 || y2 || !color || !isCategoryChannel(color)) return undefined
  const [place, length, offset] =
    y.type === 'quantitative' ? ([x, y, 'xOffset'] as const) : ([y, x, 'yOffset'] as const)
  return { place, length, offset, color }
}

function barsOf({ rows, design: { facet } }: SpecContext, layer: LayerSpec): Bar[] {
  const channels = channelsOfBars(layer)
  if (!channels) return []
  const { place, length, color } = channels
  return rows.flatMap((row) => {
    const value = Number(row[length.field])
    if (!value) return []
    // Include the sign, because income above the axis and expenses below it do not cover each other.
    const start = JSON.stringify([row[place.field], facet && row[facet.field], value > 0])
    return { layer, series: color.datum ?? row[color.field] ?? null, length: Math.abs(value), start }
  })
}

/**
 * Whether another layer covers a bar on purpose, to highlight all of it or to show a part of it in a stronger color.
 */
const isIntentionallyCovered = (bar: Bar, other: Bar) =>
  other.layer !== bar.layer &&
  (other.length === bar.length || (other.length < bar.length && other.layer.mark.opacity > bar.layer.mark.opacity))

/** Returns the series whose bars would cover each other, as one set for each place on the axis. */
function findOverlappingSeries(bars: Bar[]) {
  const places = [...Map.groupBy(bars, ({ start }) => start).values()]
  const overlapping = places.map((all) => all.filter((bar) => !all.some((other) => isIntentionallyCovered(bar, other))))
  return overlapping.map((all) => new Set(all.map(({ series }) => series))).filter(({ size }) => size > 1)
}

/**
 * Gives a position to each series whose bars overlap with others: 0 for the first bar, 1 for the bar beside it. Two
 * series that never overlap may share a position, so that the bars do not become thinner than necessary.
 */
function assignBarPositions(bars: Bar[]) {
  const places = findOverlappingSeries(bars)
  const positions = new Map<Bar['series'], number>()
  for (const series of new Set(places.flatMap((place) => [...place]))) {
    const neighbors = places.filter((place) => place.has(series)).flatMap((place) => [...place])
    const taken = new Set(neighbors.map((neighbor) => positions.get(neighbor)))
    let position = 0
    while (taken.has(position)) position += 1
    positions.set(series, position)
  }
  return positions
}

/**
 * Whether a layer annotates the bars of the layer `bars`, for example with a text or with a line at each store's goal.
 */
function isAnnotatedBy(bars: LayerSpec, { mark, encoding }: LayerSpec) {
  const [channels, others]: [Channels, Channels] = [encoding, bars.encoding]
  const isSameField = (name: string) => channels[name]?.field === others[name]?.field
  const isSameSeries = channels.color?.field ? isSameField('color') : isSameField('x') && isSameField('y')
  return bars.mark.type === 'bar' && MARKS_AT_BARS.includes(mark.type) && isSameSeries
}

/**
 * Places the bars of several series side by side if they would cover each other. Otherwise the smaller ones would be
 * hidden, or all of them would look like a stack with a wrong total.
 */
export function separateOverlappingBars(context: SpecContext, layers: LayerSpec[]) {
  const positions = assignBarPositions(layers.flatMap((layer) => barsOf(context, layer)))
  if (!positions.size) return layers
  const count = Math.max(...positions.values()) + 1

  return layers.map((layer) => {
    const bars = layers.find((other) => isAnnotatedBy(other, layer)) ?? layer
    const channels = channelsOfBars(bars)
    if (!channels || (channels.color.datum && !positions.has(channels.color.datum))) return layer
    const { place, offset, color } = channels
    const name = color.datum ? JSON.stringify(color.datum) : `datum[${JSON.stringify(color.field)}]`
    const index = `indexof(${JSON.stringify([...positions.keys()])}, ${name})`
    const position = `(${JSON.stringify([...positions.values()])}[${index}] || 0)`
    if (isCategoryChannel(place)) {
      const channel = { field: POSITION, type: 'ordinal', scale: { domain: [...Array(count).keys()] } }
      const transform = [{ calculate: position, as: POSITION }]
      return { ...layer, transform, encoding: { ...layer.encoding, [offset]: channel } }
    }
    // On a time axis, Vega-Lite ignores the offset channel, so move the bars by pixels instead.
    if (!bars.mark.size) return layer
    const size = bars.mark.size / count
    const xOffset = { expr: `(${position} - ${(count - 1) / 2}) * ${size}` }
    return { ...layer, mark: { ...layer.mark, ...(layer === bars && { size }), xOffset } }
  })
}
