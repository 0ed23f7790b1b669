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
import type { PlotSize } from './ChartFrame.tsx'
import { ChartTooltip } from './ChartTooltip.tsx'
import { chartColors, PREVIOUS_DASH } from './colours.ts'
import {
  BAND_CURSOR,
  CATEGORY_AXIS,
  GRID,
  keyLabel,
  LINE_CURSOR,
  labelInterval,
  labelWidth,
  MARKED_DOT,
  PLOT_MARGIN,
  roundDomain,
  TOOLTIP,
  VALUE_AXIS,
  ZERO_LINE,
} from './furniture.ts'
import { isolatedDot, MarkLabel } from './marks.tsx'
import { chartRows, type SeriesModel } from './seriesModel.ts'
import { NARROW_COLUMN, renderSeries } from './seriesShapes.tsx'

type SeriesPlotProps = {
  model: SeriesModel
  label: string
  zoom: boolean
  /** The name of the previous period's line, while it shows. */
  compared?: string
  onPick?: (index: number) => void
}

const ZOOM_HEIGHT = 28

/** Tells the plot the index of the key that the arrow keys have reached. */
function ActiveIndex({ into }: { into: RefObject<unknown> }) {
  const index = useActiveTooltipLabel()
  useEffect(() => {
    into.current = index
  })
  return null
}

export function SeriesPlot({ model, label, zoom, compared, onPick, width, height }: SeriesPlotProps & PlotSize) {
  const t = useTexts(chartTexts)
  const { xs, visible } = model
  const rows = useMemo(() => chartRows(model), [model])
  const activeIndex = useRef<unknown>(undefined)
  // A range holds only for the keys over which it was drawn.
  const keys = zoom ? xs.join() : ''
  const [chosen, setChosen] = useState({ keys: '', startIndex: 0, endIndex: 0 })
  const { startIndex, endIndex } = zoom && chosen.keys === keys ? chosen : { startIndex: 0, endIndex: xs.length - 1 }
  const left = PLOT_MARGIN.left + VALUE_AXIS.width
  const shownKeys = xs.slice(startIndex, endIndex + 1)
  // With the room for the last label, or names cut to fit would still be too wide, and every second one left out.
  const labelOf = (key: string) => keyLabel(key, (width - left) / (shownKeys.length + (zoom ? 1 : 0.5)))
  const keyAt = (index: unknown) => xs[Number(index)] ?? ''
  const labelAt = (index: unknown) => labelOf(keyAt(index))
  const labels = shownKeys.map(labelOf)
  const hasColumns = visible.some(({ shape }) => shape === 'columnas')
  // The height of what is filled is read as its amount.
  const isFilled = visible.some(({ shape }) => shape !== 'linea')
  // Room for half of the last label; beside the zoom's handle it stands whole.
  const lastLabel = Math.min(64, labelWidth(labelOf(xs.at(-1) ?? '')))
  const right = Math.ceil(zoom ? lastLabel : lastLabel / 2)
  const axisWidth = width - left - right
  const step = axisWidth / labels.length
  const marks = model.marks.filter(({ index }) => index >= startIndex && index <= endIndex)

  // By its index: the library reports the last hover, which a tap or a quick click has not had.
  function pickByPointer({ clientX, clientY, currentTarget }: MouseEvent) {
    const box = currentTarget.getBoundingClientRect()
    const along = (clientX - box.left - left) / axisWidth
    if (along < 0 || along >= 1 || (zoom && clientY > box.bottom - 2 * ZOOM_HEIGHT)) return
    onPick?.(startIndex + (hasColumns ? Math.floor(along * labels.length) : Math.round(along * (labels.length - 1))))
  }
  // The library's own Enter only hides the tooltip.
  function pickByKey(event: KeyboardEvent) {
    if (!['Enter', ' '].includes(event.key) || !(event.target instanceof SVGSVGElement)) return
    event.preventDefault()
    event.stopPropagation()
    if (typeof activeIndex.current === 'number') onPick?.(activeIndex.current)
  }

  return (
    <div {...(onPick && { onKeyDownCapture: pickByKey, onClick: pickByPointer })}>
      <ComposedChart
        // The library stacks and lists series in the order in which they came to it.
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
          interval={labelInterval(labels, axisWidth)}
        />
        <YAxis {...VALUE_AXIS} domain={isFilled ? VALUE_AXIS.domain : roundDomain} />
        <ReferenceLine {...ZERO_LINE} />
        <Tooltip
          {...TOOLTIP}
          cursor={
            model.shape === 'columnas' ? { ...BAND_CURSOR, stroke: BAND_CURSOR.fill, strokeWidth: step } : LINE_CURSOR
          }
          content={
            <ChartTooltip
              format={model.display}
              formatLabel={(index) => formatPeriod(keyAt(index))}
              textures={Object.fromEntries(visible.map(({ field, texture }) => [field, texture]))}
            />
          }
        />
        {visible.map((each) => renderSeries(each, model, step))}
        {compared && (
          <Line
            dataKey="previous"
            name={compared}
            stroke={chartColors.previous}
            strokeWidth={1.75}
            strokeDasharray={PREVIOUS_DASH}
            dot={model.previous && isolatedDot({ values: model.previous, colour: chartColors.previous })}
            activeDot={{ ...MARKED_DOT, r: 4 }}
            isAnimationActive={false}
          />
        )}
        {marks.map(({ index, y, colour, label: text }) => (
          <ReferenceDot
            key={`${index} ${text}`}
            {...MARKED_DOT}
            x={index}
            y={y}
            fill={colour}
            label={<MarkLabel text={text} within={width} />}
          />
        ))}
        {zoom && (
          // The plot would take a handle's focus for its own, and show a tooltip that belongs to nothing.
          // biome-ignore lint/a11y/noStaticElementInteractions: only holds the event back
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
              onChange={(range) => setChosen({ keys, ...range })}
            />
          </g>
        )}
        {onPick && <ActiveIndex into={activeIndex} />}
      </ComposedChart>
    </div>
  )
}
