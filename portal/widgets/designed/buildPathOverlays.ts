import { asRecord } from '#base/values.ts'
import type { DesignLayer } from '#core/api/visualizationRecords.ts'
import { isCategoryChannel } from './axes.ts'

/** The style of the invisible band around a line that reacts to the pointer. A wider band would cover other lines. */
const INVISIBLE_BAND = { opacity: 0, stroke: 'black', strokeWidth: 10, strokeJoin: 'round', strokeCap: 'round' }
/** Names for computed columns. The parentheses prevent a conflict with the columns of a design. */
const [BEFORE, AFTER, INDEX] = ['(before)', '(after)', '(index)']

type LayerSpec = { mark: object; encoding: Record<string, unknown> }

/**
 * Returns the layers to add above a line or an area:
 * - An invisible band around a line. Without it, the tooltip would show only if the pointer is exactly on a point.
 * - A dot for each value between two gaps. No line leads to such a value, so it would be invisible.
 */
export function buildPathOverlays({ mark: type, encoding }: DesignLayer, path: LayerSpec) {
  const { x, y, color, detail, size, order } = encoding
  const [value, along, end] = y?.type === 'quantitative' ? [y, x, 'y2'] : [x, y, 'x2']
  if (!value || !['line', 'area', 'trail'].includes(type)) return []

  const { field } = value
  // Vega combines the titles of all layers into the title of the axis. Leave the titles of the added layers empty, so
  // that the axis does not repeat its title.
  const withEmptyTitle = (channel: unknown) => channel && { ...channel, title: '' }
  const position = {
    x: withEmptyTitle(path.encoding.x),
    y: withEmptyTitle(path.encoding.y),
    tooltip: path.encoding.tooltip,
  }
  // Vega draws a separate path for each value of these columns. In a trail, `size` does not split the path, because it
  // sets the thickness.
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
  const neighbors = [
    { op: 'lag', field, as: BEFORE },
    { op: 'lead', field, as: AFTER },
  ]
  const isIsolated = [
    { field, valid: true },
    { field: BEFORE, valid: false },
    { field: AFTER, valid: false },
  ]
  const sortField = (order ?? along ?? value).field
  // Sort the names in the order of their axis, which is not always alphabetical.
  const { scale } = asRecord(path.encoding[end === 'y2' ? 'x' : 'y'])
  const names = !order && isCategoryChannel(along) && asRecord(scale).domain
  const index = names && `indexof(${JSON.stringify(names)}, datum[${JSON.stringify(sortField)}])`
  const isolatedPoints = {
    transform: [
      ...(index ? [{ calculate: index, as: INDEX }] : []),
      { window: neighbors, sort: [{ field: index ? INDEX : sortField }], groupby: series },
      { filter: { and: isIsolated } },
    ],
    mark: { ...path.mark, type: 'point', filled: type === 'area', size: 30, opacity: 1, strokeWidth: 2 },
    encoding: { ...position, color: path.encoding.color },
  }
  return type === 'area' ? [isolatedPoints] : [hoverArea, isolatedPoints]
}
