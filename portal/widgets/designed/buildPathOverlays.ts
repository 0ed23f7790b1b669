import type { DesignLayer } from '#core/api/visualizationRecords.ts'

/** The invisible band in which a line reacts to the pointer. A wider one would cover neighbouring lines. */
const INVISIBLE_BAND = { opacity: 0, stroke: 'black', strokeWidth: 10, strokeJoin: 'round', strokeCap: 'round' }
/** Names that no column of a design can have. */
const [BEFORE, AFTER] = ['(before)', '(after)']

type LayerSpec = { mark: object; encoding: Record<string, unknown> }

/**
 * Returns layers to add over a line or an area. Vega shows a line's tooltip only exactly at its points, so an invisible
 * band makes the nearest point react. A value between two gaps has no line to either side and would be invisible, so it
 * gets a dot.
 */
export function buildPathOverlays({ mark: type, encoding }: DesignLayer, path: LayerSpec) {
  const { x, y, color, detail, size, order } = encoding
  const [value, along, end] = y?.type === 'quantitative' ? [y, x, 'y2'] : [x, y, 'x2']
  if (!value || !['line', 'area', 'trail'].includes(type)) return []

  const { field } = value
  // An axis joins the titles of all layers, and the path has already added this one.
  const untitled = (channel: unknown) => channel && { ...channel, title: '' }
  const position = { x: untitled(path.encoding.x), y: untitled(path.encoding.y), tooltip: path.encoding.tooltip }
  // Each value of these columns has its own path. The size of a trail is its thickness instead.
  const series = [color, detail, type === 'trail' ? undefined : size].flatMap((channel) => channel?.field ?? [])
  const hoverArea = {
    mark: { ...path.mark, ...INVISIBLE_BAND, type: 'area' },
    encoding: {
      ...position,
      [end]: { field },
      detail: series.map((column) => ({ field: column, type: 'nominal' })),
      order: path.encoding.order,
    },
  }
  const neighbours = [
    { op: 'lag', field, as: BEFORE },
    { op: 'lead', field, as: AFTER },
  ]
  const isIsolated = [
    { field, valid: true },
    { field: BEFORE, valid: false },
    { field: AFTER, valid: false },
  ]
  const isolatedPoints = {
    transform: [
      { window: neighbours, sort: [{ field: (order ?? along ?? value).field }], groupby: series },
      { filter: { and: isIsolated } },
    ],
    mark: { ...path.mark, type: 'point', filled: type === 'area', size: 30, opacity: 1, strokeWidth: 2 },
    encoding: { ...position, color: path.encoding.color },
  }
  return type === 'area' ? [isolatedPoints] : [hoverArea, isolatedPoints]
}
