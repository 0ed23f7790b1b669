import type { ProfitabilityWorkspaceData } from '#core/api/profitabilityRecords.ts'
import { formatDateRange } from '#locale/formatDates.ts'
import { resultTexts } from '#locale/texts/result.ts'
import { useTexts } from '#locale/translate.ts'
import { CurrencySwitch } from '#workspaces/shared/analytics/controls/Switches.tsx'
import type { WorkspaceSource } from '#workspaces/shared/analytics/data/useWorkspaceData.ts'
import { CsvButton } from '#workspaces/shared/analytics/record/CsvButton.tsx'
import { exportProfitabilityCsv } from './exportProfitabilityCsv.ts'

const CURRENCIES = ['ARS', 'USD']

type Props = {
  source: WorkspaceSource<ProfitabilityWorkspaceData>
  /**
   * The requested currency. The switch shows it only while there is no data, and otherwise the currency of the data.
   */
  currency: string
  /**
   * The currency of the widget's initial data. It is added to the switch, because outside Argentina it may be neither
   * pesos nor dollars.
   */
  initialCurrency: string
  onCurrency: (currency: string) => void
}

export function PeriodBar({ source: { data, isPreviousData }, currency, initialCurrency, onCurrency }: Props) {
  const t = useTexts(resultTexts)
  const period = data?.periodo
  return (
    <div className="flex flex-wrap items-center gap-x-4 gap-y-2">
      {period && (
        <p className="text-compact text-muted tabular-nums">
          {t('profit.period')}: <b className="font-semibold text-ink">{formatDateRange(period.desde, period.hasta)}</b>
          {/* On a phone, the comparison is on a separate line. */}
          <span className="@max-lg:hidden"> ·</span>{' '}
          <span className="inline-block">
            {t('profit.compared', { period: formatDateRange(period.anterior_desde, period.anterior_hasta) })}
          </span>
        </p>
      )}
      <div className="@xl:ml-auto flex items-center gap-2 print:hidden">
        <CurrencySwitch
          currencies={[...new Set([...CURRENCIES, initialCurrency])]}
          value={data?.moneda ?? currency}
          onChange={onCurrency}
        />
        {data && <CsvButton label="CSV" disabled={isPreviousData} file={() => exportProfitabilityCsv(data, t)} />}
      </div>
    </div>
  )
}
