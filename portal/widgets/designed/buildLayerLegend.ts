import type { DesignLayer, VisualizationRow } from '#core/api/visualizationRecords.ts'
import { isCategoryChannel } from './axes.ts'

const defaultLayerName = ({ title, encoding: { x, y } }: DesignLayer) =>
  title ?? y?.title ?? y?.field ?? x?.title ?? x?.field ?? ''

/**
 * Returns a `color` channel for each layer that has a single color, so that the legend names the layer. Returns an
 * empty map if the legend would have only one name.
 */
export function buildLayerLegend(
  layers: DesignLayer[],
  palette: string[],
  rows: VisualizationRow[],
): Map<DesignLayer, object> {
  const singleColorLayers = layers.filter(({ mark, encoding }) => !encoding.color && mark !== 'text')

  function legendName(layer: DesignLayer) {
    const isShared =
      !layer.title &&
      singleColorLayers.some((other) => other !== layer && defaultLayerName(other) === defaultLayerName(layer))
    const { x, y } = layer.encoding
    return isShared ? ((y ?? x)?.field ?? '').replaceAll('_', ' ') : defaultLayerName(layer)
  }

  const series = [...Map.groupBy(singleColorLayers, legendName)]
  if (series.length < 2) return new Map()
  const range = series.map(([, [first]], index) => first?.color ?? palette[index % palette.length])
  // Layers whose colors depend on a column use the same scale. Add their values to it, because Vega does not draw
  // values that are not in the scale.
  const values = layers.flatMap(({ encoding: { x, y, color } }) => {
    if (!color || !isCategoryChannel(color)) return []
    // Use only the rows that this layer draws. The others may have no value in the color's column.
    const drawn = rows.filter((row) => [x, y].every((channel) => !channel || row[channel.field] != null))
    return drawn.map((row) => row[color.field] ?? null)
  })
  if (values.length) range.push(...palette.slice(series.length))
  const shared = {
    type: 'nominal',
    scale: { domain: [...new Set([...series.map(([name]) => name), ...values])], range },
    legend: { symbolOpacity: 1 },
  }
  return new Map(singleColorLayers.map((layer) => [layer, { datum: legendName(layer), ...shared }]))
}
