import type { DesignChannel } from '#core/api/visualizationRecords.ts'
import { isCategoryChannel } from './axes.ts'
import type { SpecContext } from './specContext.ts'

type LayerSpec = { mark: { type: string; size?: number }; encoding: object }
type Channels = Partial<Record<string, DesignChannel & { datum?: string }>>

/** Returns the channels for the place, the length and the series of a layer's bars, or undefined if it has no such bars. */
function channelsOfBars({ mark, encoding }: LayerSpec) {
  const { x, y, x2, y2, color } = encoding as Channels
  if (mark.type !== 'bar' || !x || !y || x2 || y2 || !color || !isCategoryChannel(color)) return undefined
  const [place, length, offset] =
    y.type === 'quantitative' ? ([x, y, 'xOffset'] as const) : ([y, x, 'yOffset'] as const)
  return { place, length, offset, color }
}

function axisFieldsOf({ encoding }: LayerSpec) {
  const { x, y } = encoding as Channels
  return [x?.field, y?.field].join()
}

/**
 * Places the bars of several series side by side if there are different lengths at the same place. Otherwise they would
 * cover each other: the smaller ones would be hidden, or all of them would look like a stack with a wrong total.
 */
export function offsetBars({ rows, design: { facet } }: SpecContext, layers: LayerSpec[]) {
  const series = new Set<unknown>()
  const lengths = new Map<string, Set<unknown>>()
  for (const { place, length, color } of layers.flatMap((layer) => channelsOfBars(layer) ?? [])) {
    for (const row of rows.filter((row) => row[length.field] != null)) {
      const key = JSON.stringify([row[place.field], facet && row[facet.field]])
      lengths.set(key, (lengths.get(key) ?? new Set()).add(row[length.field]))
      series.add(color.datum ?? row[color.field] ?? null)
    }
  }
  if ([...lengths.values()].every(({ size }) => size === 1)) return layers
  const names = [...series]

  return layers.map((layer) => {
    // Labels stand above their own bars.
    const isLabeled = (other: LayerSpec) => other.mark.type === 'bar' && axisFieldsOf(other) === axisFieldsOf(layer)
    const bars = channelsOfBars((layer.mark.type === 'text' && layers.find(isLabeled)) || layer)
    if (!bars) return layer
    const { mark, encoding } = layer
    const { place, offset, color } = bars
    if (isCategoryChannel(place)) {
      const { field, datum, type } = color
      return { ...layer, encoding: { ...encoding, [offset]: { field, datum, type, scale: { domain: names } } } }
    }
    // On a time axis, where the bars have a size in pixels, Vega-Lite ignores this channel.
    if (!mark.size) return layer
    const size = mark.size / names.length
    const name = color.datum ? JSON.stringify(color.datum) : `datum[${JSON.stringify(color.field)}]`
    const steps = `indexof(${JSON.stringify(names)}, ${name}) - ${(names.length - 1) / 2}`
    return { ...layer, mark: { ...mark, size, xOffset: { expr: `(${steps}) * ${size}` } } }
  })
}
