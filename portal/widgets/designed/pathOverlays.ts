import type { DesignLayer } from '#core/api/visualizationRecords.ts'

/** In which a line answers the pointer. A wider one would cover a line that runs close by, and answer in its position. */
const UNSEEN_BAND = { opacity: 0, stroke: 'black', strokeWidth: 10, strokeJoin: 'round', strokeCap: 'round' }
/** No column of a design may have such a name. */
const [BEFORE, AFTER] = ['(before)', '(after)']

type LayerSpec = { mark: object; encoding: Record<string, unknown> }

/**
 * What a path lacks, drawn over it. The grammar lets a line answer only where the pointer touches one of its very
 * values: an area without height, but with a wide unseen outline, answers with the nearest one. And a value between two
 * gaps has no line to either side, and would not be seen at all: it gets a point.
 */
export function pathOverlays({ mark: type, encoding }: DesignLayer, drawn: LayerSpec) {
  const { x, y, color, detail, size, order } = encoding
  const [value, along, end] = y?.type === 'quantitative' ? [y, x, 'y2'] : [x, y, 'x2']
  if (!value || !['line', 'area', 'trail'].includes(type)) return []

  const { field } = value
  // An axis strings together the titles of all layers, and the path has given it this one.
  const untitled = (channel: unknown) => channel && { ...channel, title: '' }
  const position = { x: untitled(drawn.encoding.x), y: untitled(drawn.encoding.y), tooltip: drawn.encoding.tooltip }
  // Each of their values has a path of its own. A trail's size is its thickness.
  const series = [color, detail, type === 'trail' ? undefined : size].flatMap((channel) => channel?.field ?? [])
  const hoverArea = {
    mark: { ...drawn.mark, ...UNSEEN_BAND, type: 'area' },
    encoding: {
      ...position,
      [end]: { field },
      detail: series.map((column) => ({ field: column, type: 'nominal' })),
      order: drawn.encoding.order,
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
    mark: { ...drawn.mark, type: 'point', filled: type === 'area', size: 30, opacity: 1, strokeWidth: 2 },
    encoding: { ...position, color: drawn.encoding.color },
  }
  return type === 'area' ? [isolatedPoints] : [hoverArea, isolatedPoints]
}
