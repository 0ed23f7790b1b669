import { type KeyboardEvent, type MouseEvent, type RefObject, useEffect, useMemo, useRef, useState } from 'react'
import {
  Brush,
  CartesianGrid,
  ComposedChart,
  Line,
  ReferenceDot,
  ReferenceLine,
  Tooltip,
  useActiveTooltipLabel,
  XAxis,
  YAxis,
} from 'recharts'
import { formatPeriod } from '#locale/formatDates.ts'
import { chartTexts } from '#locale/texts/charts.ts'
import { useTexts } from '#locale/translate.ts'
import { type SeriesModel, toChartRows } from './buildSeriesModel.ts'
import type { PlotSize } from './ChartFrame.tsx'
import { ChartTooltip } from './ChartTooltip.tsx'
import {
  BAND_CURSOR,
  CATEGORY_AXIS,
  countLabelsToSkip,
  estimateLabelWidth,
  formatAxisLabel,
  GRID,
  LINE_CURSOR,
  MARKED_DOT,
  PLOT_MARGIN,
  roundAxisRange,
  TOOLTIP,
  VALUE_AXIS,
  ZERO_LINE,
} from './chartDefaults.ts'
import { chartColors, PREVIOUS_DASH } from './colors.ts'
import { createIsolatedDotRenderer, MarkLabel } from './marks.tsx'
import { NARROW_COLUMN, renderSeries } from './seriesShapes.tsx'

type SeriesPlotProps = {
  model: SeriesModel
  label: string
  zoom: boolean
  /** The name of the previous period's line. Undefined while that line is hidden. */
  compared?: string
  onPick?: (index: number) => void
}

const ZOOM_HEIGHT = 28

/** Keeps `indexRef` at the index of the point that the user has reached by arrow key. Must be inside a chart. */
function TrackActiveIndex({ indexRef }: { indexRef: RefObject<unknown> }) {
  const index = useActiveTooltipLabel()
  useEffect(() => {
    indexRef.current = index
  })
  return null
}

export function SeriesPlot({ model, label, zoom, compared, onPick, width, height }: SeriesPlotProps & PlotSize) {
  const t = useTexts(chartTexts)
  const { xs, visible } = model
  const rows = useMemo(() => toChartRows(model), [model])
  const activeIndex = useRef<unknown>(undefined)
  // Ignore a zoom range that was chosen while the axis had other keys.
  const keys = zoom ? xs.join() : ''
  const [zoomRange, setZoomRange] = useState({ keys: '', startIndex: 0, endIndex: 0 })
  const { startIndex, endIndex } =
    zoom && zoomRange.keys === keys ? zoomRange : { startIndex: 0, endIndex: xs.length - 1 }
  const left = PLOT_MARGIN.left + VALUE_AXIS.width
  const shownKeys = xs.slice(startIndex, endIndex + 1)
  // The right margin takes up half a label's width, or all of it with zoom handles. If it were not counted here, the
  // shortened names would still be too wide, and every second name would be skipped.
  const labelOf = (key: string) => formatAxisLabel(key, (width - left) / (shownKeys.length + (zoom ? 1 : 0.5)))
  const keyAt = (index: unknown) => xs[Number(index)] ?? ''
  const labelAt = (index: unknown) => labelOf(keyAt(index))
  const labels = shownKeys.map(labelOf)
  const hasColumns = visible.some(({ shape }) => shape === 'columnas')
  // Columns and areas need an axis that starts at zero, because readers compare their heights.
  const isFilled = visible.some(({ shape }) => shape !== 'linea')
  // Leave room for the last label at the right edge. It is centered below its point, so half of its width is enough.
  // Next to a zoom handle it is not centered, and needs its full width.
  const lastLabel = Math.min(64, estimateLabelWidth(labelOf(xs.at(-1) ?? '')))
  const right = Math.ceil(zoom ? lastLabel : lastLabel / 2)
  const axisWidth = width - left - right
  const step = axisWidth / labels.length
  const marks = model.marks.filter(({ index }) => index >= startIndex && index <= endIndex)

  // Picks the point below the pointer. The chart library reports only the last hovered point, but a tap or a quick
  // click comes without hovering.
  function pickByPointer({ clientX, clientY, currentTarget }: MouseEvent) {
    const box = currentTarget.getBoundingClientRect()
    const along = (clientX - box.left - left) / axisWidth
    if (along < 0 || along >= 1 || (zoom && clientY > box.bottom - 2 * ZOOM_HEIGHT)) return
    onPick?.(startIndex + (hasColumns ? Math.floor(along * labels.length) : Math.round(along * (labels.length - 1))))
  }
  // Picks the point that the user has reached by arrow key. The chart library itself would only hide the tooltip on
  // Enter.
  function pickByKey(event: KeyboardEvent) {
    if (!['Enter', ' '].includes(event.key) || !(event.target instanceof SVGSVGElement)) return
    event.preventDefault()
    event.stopPropagation()
    if (typeof activeIndex.current === 'number') onPick?.(activeIndex.current)
  }

  return (
    <div {...(onPick && { onKeyDownCapture: pickByKey, onClick: pickByPointer })}>
      <ComposedChart
        // Remount the chart if its series change. The chart library would otherwise stack them in the order in which
        // they were first shown.
        key={[keys, ...visible.map(({ field, shape }) => field + shape)].join()}
        aria-label={label}
        width={width}
        height={height}
        data={rows}
        margin={{ ...PLOT_MARGIN, top: model.marks.length ? 26 : PLOT_MARGIN.top, right }}
        barCategoryGap="12.5%"
        barGap={step < 4 * NARROW_COLUMN ? 0 : 3}
        stackOffset="sign"
        style={{ cursor: onPick && 'pointer' }}
      >
        <CartesianGrid {...GRID} />
        <XAxis
          {...CATEGORY_AXIS}
          height={zoom ? 32 : CATEGORY_AXIS.height}
          dataKey="x"
          scale={hasColumns ? 'band' : 'point'}
          tickFormatter={labelAt}
          interval={countLabelsToSkip(labels, axisWidth)}
        />
        <YAxis {...VALUE_AXIS} domain={isFilled ? VALUE_AXIS.domain : roundAxisRange} />
        <ReferenceLine {...ZERO_LINE} />
        <Tooltip
          {...TOOLTIP}
          cursor={
            model.shape === 'columnas' ? { ...BAND_CURSOR, stroke: BAND_CURSOR.fill, strokeWidth: step } : LINE_CURSOR
          }
          content={<ChartTooltip fmt={model.display} labelFmt={(index) => formatPeriod(keyAt(index))} />}
        />
        {visible.map((each) => renderSeries(each, model, step))}
        {compared && (
          <Line
            dataKey="previous"
            name={compared}
            stroke={chartColors.previous}
            strokeWidth={1.75}
            strokeDasharray={PREVIOUS_DASH}
            dot={model.previous && createIsolatedDotRenderer({ values: model.previous, color: chartColors.previous })}
            activeDot={{ ...MARKED_DOT, r: 4 }}
            isAnimationActive={false}
          />
        )}
        {marks.map(({ index, y, color, label: text }) => (
          <ReferenceDot
            key={`${index} ${text}`}
            {...MARKED_DOT}
            x={index}
            y={y}
            fill={color}
            label={<MarkLabel text={text} plotWidth={width} />}
          />
        ))}
        {zoom && (
          // If focus events of the zoom handles reached the plot, it would show an unrelated tooltip.
          // biome-ignore lint/a11y/noStaticElementInteractions: only stops the event
          <g onFocus={(event) => event.stopPropagation()}>
            <Brush
              dataKey="x"
              ariaLabel={t('chart.zoom_handle')}
              height={ZOOM_HEIGHT}
              travellerWidth={8}
              stroke={chartColors.accent}
              fill={chartColors.surface}
              tickFormatter={labelAt}
              startIndex={startIndex}
              endIndex={endIndex}
              onChange={(range) => setZoomRange({ keys, ...range })}
            />
          </g>
        )}
        {onPick && <TrackActiveIndex indexRef={activeIndex} />}
      </ComposedChart>
    </div>
  )
}
