/*
 * Draws the revenue and the result of each month as columns, and repeats the figures as a list
 * that is visible only to screen readers. Both come from the same `months` array and the same
 * `money` function, so they agree in order and format.
 */
import type { ProfitabilityWorkspaceData } from '#core/api/profitabilityRecords.ts'
import { EmptyState } from '#kit/loading/ScreenState.tsx'
import { formatMoney } from '#locale/formatNumbers.ts'
import type { Units } from '#locale/money.ts'
import { analyticsTexts } from '#locale/texts/analytics.ts'
import { resultTexts } from '#locale/texts/result.ts'
import { useTexts } from '#locale/translate.ts'
import { fixedAccent, toneColors } from '#widgets/charts/colors.ts'
import { SeriesChart } from '#widgets/charts/SeriesChart.tsx'

/**
 * One color for each of the two series below.
 */
const PALETTE = [fixedAccent, toneColors.green]

export function MonthlyTrend({ data: { evolucion: months, moneda } }: { data: ProfitabilityWorkspaceData }) {
  const t = useTexts(analyticsTexts, resultTexts)
  // Also accepts a missing amount, and binds the currency so that the chart can call it with an
  // amount alone.
  const money = (amount?: Units | null) => formatMoney(amount, moneda)
  // This return must stay below the hook, because React needs the same hooks in every render.
  if (!months.length) return <EmptyState>{t('an.no_months')}</EmptyState>
  return (
    <div className="@lg:px-4.5 px-3 py-4">
      <ul className="sr-only">
        {months.map(({ mes, ingresos, resultado }) => (
          <li key={mes}>
            {t('profit.month_in_words', { month: mes, revenue: money(ingresos), result: money(resultado) })}
          </li>
        ))}
      </ul>
      <SeriesChart
        kind="columnas"
        negativeIsLoss
        xs={months.map(({ mes }) => mes)}
        series={[
          { nombre: t('profit.revenue'), valores: months.map(({ ingresos }) => ingresos) },
          { nombre: t('profit.result'), valores: months.map(({ resultado }) => resultado) },
        ]}
        fmt={money}
        palette={PALETTE}
        visual={{ altura: 280 }}
      />
    </div>
  )
}
