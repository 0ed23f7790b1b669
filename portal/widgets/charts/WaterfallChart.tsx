/*
 * Shows how a gross amount becomes a net amount, as a list with one row per bar.
 * `computeWaterfallBars` turns the two totals and the steps into rows, whose `left` and `width`
 * are used as percentages of the bar's track. Each row then shows its name, bar and amount, and
 * steps also show their share of the gross.
 */
import type { Amount, WaterfallStep } from '#core/api/widgetRecords.ts'
import { classNames } from '#core/ui/classNames.ts'
import { EmptyState } from '#kit/loading/ScreenState.tsx'
import { formatNumber } from '#locale/formatNumbers.ts'
import { widgetTexts } from '#locale/texts/widgets.ts'
import { useTexts } from '#locale/translate.ts'
import { TINY_SHARE, type ValueFormat } from '../valueFormats.ts'
import { chartColors, fixedAccent } from './colors.ts'
import { computeWaterfallBars } from './computeWaterfallBars.ts'

/**
 * Looked up by the `kind` of a row, so a kind without an entry here would get a bar without color.
 */
const FILLS = { total: fixedAccent, menos: chartColors.red, mas: chartColors.green, dif: chartColors.amber }

/**
 * The sign is dropped: -50 of 1000 gives 5 percent. A share below 0.1, such as 0.5 of 1000,
 * becomes `TINY_SHARE`, and so does any share of a zero gross, which skips the division.
 */
function formatShareOfGross(value: number, gross: number) {
  const percent = gross && Math.abs(value / gross) * 100
  return percent < 0.1 ? TINY_SHARE : `${formatNumber(percent, 1)} %`
}

/** `fmt` formats a value as text. */
type Props = { bruto: Amount; neto: Amount; pasos: WaterfallStep[]; fmt: ValueFormat }

export function WaterfallChart({ bruto, neto, pasos, fmt }: Props) {
  const t = useTexts(widgetTexts)
  // Only null counts as missing. An amount of zero still draws the chart.
  if (bruto === null || neto === null) return <EmptyState className="h-full">{t('w.bridge_missing')}</EmptyState>
  const rows = computeWaterfallBars({ clave: t('w.gross'), valor: bruto }, pasos, { clave: t('w.net'), valor: neto })
  // Rows are subgrids of the list, so their columns line up.
  return (
    <ul
      aria-label={t('w.bridge_label')}
      className="grid @sm:grid-cols-[minmax(96px,1fr)_2fr_auto_auto] grid-cols-[minmax(0,1fr)_auto_auto] gap-x-3 text-compact"
    >
      {rows.map(({ clave, valor, kind, left, width }, index) => (
        <li
          key={`${index} ${clave}`}
          title={`${clave}: ${fmt(valor)}`}
          className={classNames(
            'col-span-full grid grid-cols-subgrid items-center gap-y-1 py-1.5 last:mt-1 last:border-t last:pt-2.5',
            kind === 'total' && 'font-bold',
          )}
        >
          <span className={classNames('truncate', kind === 'dif' && 'text-warn')}>{clave}</span>
          <span className="relative @max-sm:order-last @max-sm:col-span-full @sm:h-5 h-2">
            <span
              style={{ left: `${left}%`, width: `${width}%`, background: FILLS[kind] }}
              className={classNames(
                'absolute inset-y-0 rounded-sm [print-color-adjust:exact]',
                kind !== 'total' && 'opacity-78',
              )}
            />
          </span>
          <span className="figures text-right">{fmt(valor)}</span>
          <span className="figures @max-[15rem]:hidden text-right text-caption text-muted">
            {kind !== 'total' && valor != null && formatShareOfGross(valor, bruto)}
          </span>
        </li>
      ))}
    </ul>
  )
}
