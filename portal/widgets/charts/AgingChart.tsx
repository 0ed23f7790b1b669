import type { Amount, WidgetPayload, WidgetPoint } from '#core/api/widgetRecords.ts'
import { lazyComponent } from '#kit/loading/lazyComponent.tsx'
import { widgetTexts } from '#locale/texts/widgets.ts'
import { useTexts } from '#locale/translate.ts'
import { WidgetNote } from '../notices.tsx'
import { formatCount, type ValueFormat } from '../valueFormats.ts'
import { ChartFrame } from './ChartFrame.tsx'

const AgingPlot = lazyComponent(() => import('./AgingPlot.tsx'), 'AgingPlot')

type Props = {
  points: WidgetPoint[]
  vencido: Amount
  aVencer: Amount
  sinFecha?: WidgetPayload['sin_fecha']
  /** Formats a value as text. */
  fmt: ValueFormat
}

export function AgingChart({ points, vencido, aVencer, sinFecha, fmt }: Props) {
  const t = useTexts(widgetTexts)
  return (
    <div>
      <p className="mb-1 flex flex-wrap gap-x-5 gap-y-1 text-compact text-muted">
        <span>
          {t('w.overdue')} <b className="figures font-semibold text-bad">{fmt(vencido)}</b>
        </span>
        <span>
          {t('w.not_due')} <b className="figures font-semibold text-ink">{fmt(aVencer)}</b>
        </span>
      </p>
      <ChartFrame plot={AgingPlot} props={{ points, fmt }} className="h-[var(--expanded-height,220px)]" />
      <p aria-hidden="true" className="flex justify-between pr-1 pl-13 text-caption text-muted">
        <span>{t('w.overdue')}</span>
        <span>{t('w.not_due')}</span>
      </p>
      {sinFecha && sinFecha.cantidad > 0 && (
        <WidgetNote>{`${formatCount(sinFecha.cantidad)} ${t('w.no_due_date')} (${fmt(sinFecha.valor)}).`}</WidgetNote>
      )}
    </div>
  )
}
