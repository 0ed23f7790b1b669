/*
 * Turns an unchecked design and its rows into a complete Vega-Lite specification. After
 * validation, one context carries the design, rows, width and theme through all builders. Each
 * design layer becomes a mark with its encodings, followed by its overlays, and only the finished
 * list is searched for bars that cover each other. The result is either one plot or a facet that
 * repeats the same layers per panel.
 */
import type { TopLevelSpec } from 'vega-lite'
import { clamp } from '#base/values.ts'
import type { DesignLayer } from '#core/api/visualizationRecords.ts'
import { countTimeSlots, isCategoryChannel } from './axes.ts'
import { buildLayerLegend } from './buildLayerLegend.ts'
import { buildPathOverlays } from './buildPathOverlays.ts'
import { buildEncodings } from './encodings.ts'
import { separateOverlappingBars } from './separateOverlappingBars.ts'
import { AXIS_ROOM, countFacetColumns, createSpecContext, plotWidth, type SpecContext } from './specContext.ts'
import { omitUndefined, validateVisualizationDesign } from './validateDesign.ts'
import { checkVisualizationColumns, validateVisualizationRows } from './validateRows.ts'
import { buildChartConfig, type ChartTheme, paletteOf, THEME_COLORS } from './vegaTheme.ts'

export type ChartSpec = TopLevelSpec

/**
 * Binding the interval to the scales makes dragging and scrolling move the x axis itself instead
 * of drawing a selection box.
 */
const ZOOM = { name: 'explore', select: { type: 'interval', encodings: ['x'] }, bind: 'scales' }
/**
 * Null values interrupt a line or area instead of being bridged, but still count for the domains.
 */
const BROKEN_AT_GAPS = { invalid: 'break-paths-show-domains' }

/**
 * Outside a time axis the result is undefined, which omitUndefined removes, so Vega-Lite chooses
 * the thickness.
 */
function barThickness(context: SpecContext, { encoding: { x } }: DesignLayer) {
  if (x?.type !== 'temporal') return undefined
  // Count the days without data too. Otherwise a few dates in a long period would get bars so wide that they cover each
  // other.
  return clamp((plotWidth(context) / countTimeSlots(context, x.field)) * 0.55, 4, 30)
}

function buildMark(context: SpecContext, layer: DesignLayer) {
  const { design, theme } = context
  const { mark: type, color, opacity, strokeWidth, interpolate = 'linear' } = layer
  // The whole table is built before one entry is picked, so barThickness also runs for layers that
  // are not bars and must cope with a missing x.
  const markOptions = {
    line: { ...BROKEN_AT_GAPS, interpolate },
    area: { ...BROKEN_AT_GAPS, interpolate },
    trail: BROKEN_AT_GAPS,
    tick: { size: 10, thickness: 2 },
    bar: { cornerRadius: 4, size: barThickness(context, layer) },
    point: { filled: true, size: 60, stroke: THEME_COLORS[theme].ground, strokeWidth: 1 },
    text: { align: 'left', dx: 8, dy: -10, fontSize: 11 },
    rect: {},
    rule: {},
  }[type]
  // Later keys win: a strokeWidth from the design replaces the 1 of points. Without a color, the
  // first palette color is used, except for text in the dark theme, which takes the title color to
  // stay readable.
  return omitUndefined({
    type,
    tooltip: true,
    clip: design.zoom || undefined,
    ...markOptions,
    color: color ?? (type === 'text' && theme === 'dark' ? THEME_COLORS.dark.title : paletteOf(design, theme)[0]),
    opacity: opacity ?? (type === 'area' ? 0.18 : 1),
    ...(strokeWidth && { strokeWidth }),
  })
}

function buildPlots(context: SpecContext) {
  const { design, width, theme } = context
  const { layers, facet, zoom, height = 320 } = design
  // The legend is keyed by the layer objects themselves, so the loop must look up the same objects
  // and not copies.
  const legend = buildLayerLegend(layers, paletteOf(design, theme), context.rows)
  const layerSpecs = layers.flatMap((each, index) => {
    const layerSpec = {
      mark: buildMark(context, each),
      encoding: { ...buildEncodings(context, each), ...(legend.has(each) && { color: legend.get(each) }) },
      ...(zoom && index === 0 && { params: [ZOOM] }),
    }
    // Overlays come directly after their layer, so they are drawn above it but below the next one.
    return [layerSpec, ...buildPathOverlays(each, layerSpec)]
  })
  // This needs the specs of all layers together, because bars from different layers can share a
  // place.
  const layer = separateOverlappingBars(context, layerSpecs)
  if (!facet) {
    // Category names on the y axis need twice the room of numbers: at a width of 800 the plot is
    // 620 wide instead of 710.
    const labelRoom = layers.some(({ encoding }) => isCategoryChannel(encoding.y)) ? 2 * AXIS_ROOM : AXIS_ROOM
    return { width: Math.max(180, width - labelRoom), height, layer }
  }
  return {
    facet: { field: facet.field, type: 'nominal', title: facet.title ?? null },
    columns: countFacetColumns(context),
    spec: { width: Math.max(220, plotWidth(context)), height, layer },
  }
}

/** Checks a design and its rows, and builds the Vega-Lite specification. Throws an error if a check fails. */
export function visualizationSpec(rawDesign: unknown, rawRows: unknown, width = 800, theme: ChartTheme = 'light') {
  // The order matters: the column check reads the fields and cells directly, so both the design
  // and the rows must have passed before.
  const design = validateVisualizationDesign(rawDesign)
  const rows = validateVisualizationRows(rawRows)
  checkVisualizationColumns(design, rows)
  const context = createSpecContext(design, rows, width, theme)
  return {
    $schema: 'https://vega.github.io/schema/vega-lite/v6.json',
    data: { values: context.rows },
    ...buildPlots(context),
    // Show the background of the card.
    background: 'transparent',
    padding: 12,
    config: buildChartConfig(design, width, theme),
  } as unknown as ChartSpec
}
