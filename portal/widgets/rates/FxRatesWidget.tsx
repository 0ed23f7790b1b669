import { joinWithDots } from '#base/text.ts'
import { useCan } from '#core/access.ts'
import type { LatestRates } from '#core/api/objectRecords.ts'
import { EmptyState } from '#kit/loading/ScreenState.tsx'
import { formatDate } from '#locale/formatDates.ts'
import { formatExchangeRate } from '#locale/formatNumbers.ts'
import { financeTexts } from '#locale/texts/finance.ts'
import { useTexts } from '#locale/translate.ts'
import { FigureTile } from '../FigureTiles.tsx'
import { ExchangeRateForm } from './ExchangeRateForm.tsx'

/** `d` is the widget's data. */
export function FxRatesWidget({ d: { ultimas }, preview }: { d: LatestRates; preview?: boolean }) {
  const t = useTexts(financeTexts)
  const can = useCan()
  return (
    <div className="space-y-4">
      {ultimas?.length ? (
        <div className="grid @sm:grid-cols-2 grid-cols-1 gap-2.5">
          {ultimas.map(({ moneda, tipo, valor, fecha, fuente }) => (
            <FigureTile
              key={`${moneda} ${tipo}`}
              label={joinWithDots(moneda, tipo).toUpperCase()}
              value={formatExchangeRate(valor)}
              detail={<span className="wrap-anywhere">{joinWithDots(formatDate(fecha), fuente)}</span>}
            />
          ))}
        </div>
      ) : (
        <EmptyState>{t('f.no_rates')}</EmptyState>
      )}
      {can('editar_datos') && (
        <fieldset disabled={preview} className="min-w-0 print:hidden">
          <ExchangeRateForm />
        </fieldset>
      )}
    </div>
  )
}
