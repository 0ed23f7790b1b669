import { asNumber, asRecord, clamp } from '#base/values.ts'
import { shadeScrollEdges } from '#kit/lists/shadeScrollEdges.ts'
import { FailedState } from '#kit/loading/ScreenState.tsx'
import { MISSING } from '#locale/formatNumbers.ts'
import { designedTexts } from '#locale/texts/designed.ts'
import { useTexts } from '#locale/translate.ts'
import { TooltipBox } from '../charts/ChartTooltip.tsx'
import { useDesignedChart } from './useDesignedChart.ts'

/** The height of everything around the plot: the axis, its labels and the margins. */
const AXIS_AND_MARGINS_HEIGHT = 70

/** Returns the text of a value, or a dash. Vega passes a missing value as the text "null", "undefined" or "NaN". */
const formatTooltipValue = (value: unknown) => (/^(null|undefined|NaN)$/.test(String(value)) ? MISSING : String(value))

function Tooltip({ entries }: { entries: Record<string, unknown> }) {
  return (
    <div className="pointer-events-none absolute top-0 right-0 z-5 max-w-[85%]">
      <TooltipBox>
        {Object.entries(entries).map(([title, value]) => (
          <p key={title} className="flex min-w-0 justify-between gap-4">
            <span className="truncate text-muted">{title}</span>
            <span className="figures wrap-anywhere text-right font-semibold">{formatTooltipValue(value)}</span>
          </p>
        ))}
      </TooltipBox>
    </div>
  )
}

export function DesignedChart({ design, rows, title }: { design: unknown; rows: unknown[]; title: string }) {
  const t = useTexts(designedTexts)
  const { box, stage, state, tooltip } = useDesignedChart(design, rows)
  const height = clamp(asNumber(asRecord(design).height) ?? 320, 200, 640) + AXIS_AND_MARGINS_HEIGHT
  return (
    <div ref={box} className="relative min-h-48 w-full">
      {state === 'preparing' && (
        <p
          role="status"
          style={{ height }}
          className="grid place-items-center rounded-control bg-ink/3 text-compact text-muted"
        >
          {t('designed.preparing')}
        </p>
      )}
      {state === 'failed' && <FailedState message={t('designed.failed')} className="min-h-48" />}
      <div ref={shadeScrollEdges} className="overflow-x-auto">
        {/* For screen readers, this is a single image. They would otherwise read out thousands of marks. If Windows
            uses a contrast theme, the chart keeps its own background, because the colors in the SVG do not change
            either. Nobody can select the text, since an invisible one could be copied too. */}
        <div
          ref={stage}
          role="img"
          aria-label={t('designed.name', { title })}
          className="forced-color-adjust-none select-none tabular-nums empty:hidden forced-colors:bg-surface [&_svg]:h-auto [&_svg]:max-w-full"
        />
      </div>
      {tooltip && <Tooltip entries={tooltip} />}
    </div>
  )
}
