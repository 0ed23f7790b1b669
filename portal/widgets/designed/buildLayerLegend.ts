import type { DesignLayer } from '#core/api/visualizationRecords.ts'

const layerName = ({ title, encoding: { x, y } }: DesignLayer) =>
  title ?? y?.title ?? y?.field ?? x?.title ?? x?.field ?? ''

/** Returns the colour channels that name single-coloured layers in the legend. Empty if there are fewer than two. */
export function buildLayerLegend(layers: DesignLayer[], palette: string[]): Map<DesignLayer, object> {
  const plain = layers.filter(({ mark, encoding }) => !encoding.color && mark !== 'text')

  function legendName(layer: DesignLayer) {
    const isShared = !layer.title && plain.some((other) => other !== layer && layerName(other) === layerName(layer))
    const { x, y } = layer.encoding
    return isShared ? ((y ?? x)?.field ?? '').replaceAll('_', ' ') : layerName(layer)
  }

  const series = [...Map.groupBy(plain, legendName)]
  if (series.length < 2) return new Map()
  const range = series.map(([, [first]], index) => first?.color ?? palette[index % palette.length])
  // A layer that is coloured by a column shares this scale. Without more colours, it would repeat those of the series.
  if (layers.some(({ encoding }) => encoding.color)) range.push(...palette.slice(series.length))
  const shared = {
    type: 'nominal',
    scale: { domain: series.map(([name]) => name), range },
    legend: { symbolOpacity: 1 },
  }
  return new Map(plain.map((layer) => [layer, { datum: legendName(layer), ...shared }]))
}
