import type { DesignLayer, VisualizationRow } from '#core/api/visualizationRecords.ts'
import { isCategoryChannel } from './axes.ts'

const defaultLayerName = ({ title, encoding: { x, y } }: DesignLayer) =>
  title ?? y?.title ?? y?.field ?? x?.title ?? x?.field ?? ''

/**
 * Returns a `color` channel for each layer that has a single color, so that the legend names the layer. Returns none if
 * the legend would have only one name.
 */
export function buildLayerLegend(
  layers: DesignLayer[],
  palette: string[],
  rows: VisualizationRow[],
): Map<DesignLayer, object> {
  const plain = layers.filter(({ mark, encoding }) => !encoding.color && mark !== 'text')

  function legendName(layer: DesignLayer) {
    const isShared =
      !layer.title && plain.some((other) => other !== layer && defaultLayerName(other) === defaultLayerName(layer))
    const { x, y } = layer.encoding
    return isShared ? ((y ?? x)?.field ?? '').replaceAll('_', ' ') : defaultLayerName(layer)
  }

  const series = [...Map.groupBy(plain, legendName)]
  if (series.length < 2) return new Map()
  const range = series.map(([, [first]], index) => first?.color ?? palette[index % palette.length])
  // A layer whose colors depend on a column uses the same scale, which does not draw values that it does not contain.
  const values = layers.flatMap(({ encoding: { x, y, color } }) => {
    if (!color || !isCategoryChannel(color)) return []
    // The other layers may have rows of their own, which have no value for the color.
    const drawn = rows.filter((row) => [x, y].every((channel) => !channel || row[channel.field] != null))
    return drawn.map((row) => row[color.field] ?? null)
  })
  if (values.length) range.push(...palette.slice(series.length))
  const shared = {
    type: 'nominal',
    scale: { domain: [...new Set([...series.map(([name]) => name), ...values])], range },
    legend: { symbolOpacity: 1 },
  }
  return new Map(plain.map((layer) => [layer, { datum: legendName(layer), ...shared }]))
}
