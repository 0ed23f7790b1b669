import { type CSSProperties, useState } from 'react'
import { asNumber, clamp } from '#base/values.ts'
import { lazyComponent } from '#kit/loading/lazyComponent.tsx'
import { formatPeriod } from '#locale/formatDates.ts'
import { chartTexts } from '#locale/texts/charts.ts'
import { useTexts } from '#locale/translate.ts'
import { buildSeriesModel, INITIAL_CHOICES, type SeriesChoices, type SeriesInput } from './buildSeriesModel.ts'
import { ChartFrame } from './ChartFrame.tsx'
import { ChartLegend, LegendEntry } from './ChartLegend.tsx'
import { chartColors, PREVIOUS_DASH } from './colors.ts'
import { hasEnoughKeysToZoom, SeriesOptions } from './SeriesOptions.tsx'

const SeriesPlot = lazyComponent(() => import('./SeriesPlot.tsx'), 'SeriesPlot')

const HEIGHT = 'h-[var(--expanded-height,260px)] sm:h-[var(--expanded-height,var(--height))]'

/**
 * A chart with lines, areas or columns. Needs at least one series and one key in `xs`. `onPick` receives the index of
 * the clicked key in `xs`.
 */
export function SeriesChart({ onPick, ...input }: SeriesInput & { onPick?: (index: number) => void }) {
  const t = useTexts(chartTexts)
  const { xs, compare, visual } = input
  const [view, setView] = useState(INITIAL_CHOICES)
  const change = (changes: Partial<SeriesChoices>) => setView({ ...view, ...changes })
  const model = buildSeriesModel(input, view)
  const hidden = new Set(model.all.filter(({ visible }) => !visible).map(({ name }) => name))
  const label = t('chart.name', {
    series: model.visible.map(({ name }) => name).join(', '),
    first: formatPeriod(xs[0] ?? ''),
    last: formatPeriod(xs.at(-1) ?? ''),
  })

  return (
    <div>
      {(model.all.length > 1 || compare) && (
        <ChartLegend>
          {model.all.map(({ field, name, color, values, visible }) => {
            const latest = values.findLastIndex((value) => value !== null)
            return (
              <LegendEntry
                key={field}
                name={name}
                color={color}
                visible={visible}
                value={model.display(values[latest])}
                period={formatPeriod(xs[latest] ?? '')}
                disabled={visible && model.visible.length === 1}
                onClick={() => change({ hidden: hidden.symmetricDifference(new Set([name])) })}
              />
            )
          })}
          {compare && (
            <LegendEntry
              dash={PREVIOUS_DASH}
              name={compare.nombre}
              color={chartColors.previous}
              visible={view.compared}
              onClick={() => change({ compared: !view.compared })}
            />
          )}
        </ChartLegend>
      )}
      <ChartFrame
        plot={SeriesPlot}
        props={{
          model,
          label,
          onPick,
          zoom: view.zoom && hasEnoughKeysToZoom(xs),
          compared: view.compared ? compare?.nombre : undefined,
        }}
        style={{ '--height': `${clamp(asNumber(visual?.altura) ?? 300, 120, 1200)}px` } as CSSProperties}
        className={HEIGHT}
      />
      <SeriesOptions kind={input.kind} xs={xs} visual={visual} view={view} change={change} />
    </div>
  )
}
