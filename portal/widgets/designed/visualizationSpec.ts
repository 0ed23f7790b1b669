import type { TopLevelSpec } from 'vega-lite'
import { clamp } from '#base/values.ts'
import type { DesignLayer } from '#core/api/visualizationRecords.ts'
import { isCategory } from './axes.ts'
import { type ChartTheme, chartConfig, NARROW, paletteOf, THEME_COLOURS } from './chartLook.ts'
import { encodingsOf } from './encodings.ts'
import { layerLegend } from './layerLegend.ts'
import { pathOverlays } from './pathOverlays.ts'
import { AXIS_ROOM, createSpecContext, type SpecContext, valuesOf } from './specContext.ts'
import { compact, validateVisualizationDesign } from './validateDesign.ts'
import { checkVisualizationColumns, validateVisualizationRows } from './validateRows.ts'

export type ChartSpec = TopLevelSpec

const ZOOM = { name: 'explore', select: { type: 'interval', encodings: ['x'] }, bind: 'scales' }
const BROKEN_AT_GAPS = { invalid: 'break-paths-show-domains' }

function barSize({ rows, width }: SpecContext, { encoding: { x } }: DesignLayer) {
  if (x?.type !== 'temporal') return undefined
  return clamp(((width - AXIS_ROOM) / Math.max(1, new Set(valuesOf(rows, x.field)).size)) * 0.55, 4, 30)
}

function markOf(context: SpecContext, layer: DesignLayer) {
  const { design, theme } = context
  const { mark: type, color, opacity, strokeWidth, interpolate = 'linear' } = layer
  const own = {
    line: { ...BROKEN_AT_GAPS, interpolate },
    area: { ...BROKEN_AT_GAPS, interpolate },
    trail: BROKEN_AT_GAPS,
    tick: { size: 10, thickness: 2 },
    bar: { cornerRadius: 4, size: barSize(context, layer) },
    point: { filled: true, size: 60, stroke: THEME_COLOURS[theme].ground, strokeWidth: 1 },
    text: { align: 'left', dx: 8, dy: -10, fontSize: 11 },
    rect: {},
    rule: {},
  }[type]
  return compact({
    type,
    tooltip: true,
    clip: design.zoom || undefined,
    ...own,
    color: color ?? (type === 'text' && theme === 'dark' ? THEME_COLOURS.dark.title : paletteOf(design, theme)[0]),
    opacity: opacity ?? (type === 'area' ? 0.18 : 1),
    ...(strokeWidth && { strokeWidth }),
  })
}

function viewOf(context: SpecContext) {
  const { design, width, theme } = context
  const { layers, facet, zoom, height = 320 } = design
  const legend = layerLegend(layers, paletteOf(design, theme))
  const layer = layers.flatMap((each, index) => {
    const drawn = {
      mark: markOf(context, each),
      encoding: { ...encodingsOf(context, each), ...(legend.has(each) && { color: legend.get(each) }) },
      ...(zoom && index === 0 && { params: [ZOOM] }),
    }
    return [drawn, ...pathOverlays(each, drawn)]
  })
  if (!facet) {
    const labelRoom = layers.some(({ encoding }) => isCategory(encoding.y)) ? 2 * AXIS_ROOM : AXIS_ROOM
    return { width: Math.max(180, width - labelRoom), height, layer }
  }
  const columns = width < NARROW ? 1 : 2
  return {
    facet: { field: facet.field, type: 'nominal', title: facet.title ?? null },
    columns,
    spec: { width: Math.max(220, width / columns - AXIS_ROOM), height, layer },
  }
}

/**
 * Builds the specification of a chart from an unchecked design and rows. Throws the message of the first failed check.
 */
export function visualizationSpec(given: unknown, givenRows: unknown, width = 800, theme: ChartTheme = 'light') {
  const design = validateVisualizationDesign(given)
  const rows = validateVisualizationRows(givenRows)
  checkVisualizationColumns(design, rows)
  const context = createSpecContext(design, rows, width, theme)
  return {
    $schema: 'https://vega.github.io/schema/vega-lite/v6.json',
    data: { values: context.rows },
    ...viewOf(context),
    // Let the background of the card show through.
    background: 'transparent',
    padding: 12,
    config: chartConfig(design, width, theme),
  } as unknown as ChartSpec
}
