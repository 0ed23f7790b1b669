import { asNumber } from '#base/values.ts'
import type { KpiPayload } from '#core/api/widgetRecords.ts'
import { ProgressBar } from '#kit/page/ProgressBar.tsx'
import { widgetTexts } from '#locale/texts/widgets.ts'
import { useTexts } from '#locale/translate.ts'
import { fittingFontSize, type ValueFormat } from '../valueFormats.ts'

export function ProgressWidget({
  d: { valor, tono, contra },
  f: format,
}: {
  /** The widget's data. */
  d: KpiPayload
  /** Formats a value as text. */
  f: ValueFormat
}) {
  const t = useTexts(widgetTexts)
  const ratio = asNumber(contra?.avance)
  const percent = Math.round((ratio ?? 0) * 100)
  return (
    <div className="@container">
      <p style={{ fontSize: fittingFontSize(format(valor), '24px') }} className="figures font-bold leading-8">
        {format(valor)}
      </p>
      {contra && (
        <p className="wrap-anywhere text-muted text-note">
          {contra.titulo}: <span className="figures">{format(contra.valor)}</span>
        </p>
      )}
      {ratio !== undefined && (
        <>
          <ProgressBar
            label={[t('w.progress'), contra?.titulo].filter(Boolean).join(': ')}
            done={percent}
            valueText={`${percent}%`}
            tone={tono === 'alerta' ? 'bad' : tono === 'atencion' ? 'warn' : 'accent'}
            className="mt-3 h-2"
          />
          <p className="figures mt-2 font-bold text-compact">{`${percent}%`}</p>
        </>
      )}
    </div>
  )
}
