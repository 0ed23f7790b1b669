/*
 * Renders the four headline cards of a profitability period: gross revenue, fees and taxes,
 * spending, and operating result. The figures come from the server's summary, except the total of
 * fees and taxes, which is added up here. Revenue and result also carry a pill with their change
 * against the previous period. The pills and the result card take icon and tone from the same
 * gain-or-loss rule, so they agree on what counts as a loss.
 */
import type { ProfitabilityWorkspaceData } from '#core/api/profitabilityRecords.ts'
import { Pill } from '#core/ui/Pill.tsx'
import { CollectionsIcon, ShoppingBagIcon, TaxesIcon } from '#locale/brivokUiIcons.ts'
import { formatMoney, formatNumber } from '#locale/formatNumbers.ts'
import { resultTexts } from '#locale/texts/result.ts'
import { useTexts } from '#locale/translate.ts'
import {
  formatPercentWithoutSpace,
  formatSignedPercent,
  gainOrLossStyle,
} from '#workspaces/shared/analytics/figures/changes.ts'
import { FigureCard, FigureCards } from '#workspaces/shared/analytics/figures/FigureCards.tsx'

function ChangePill({ percent }: { percent: number }) {
  // The icon is renamed to a capitalised name because JSX reads a lower-case tag as a plain HTML
  // element.
  const { tone, icon: Trend } = gainOrLossStyle(percent)
  return (
    <Pill tone={tone} className="figures">
      <Trend className="size-3.5" />
      <span>{formatSignedPercent(percent, 1)}</span>
    </Pill>
  )
}

export function ResultFigures({ data: { moneda, resumen: summary, fuentes } }: { data: ProfitabilityWorkspaceData }) {
  const t = useTexts(resultTexts)
  // A missing change hides its pill, whereas a change of 0 still shows one, because the checks
  // below compare with null instead of testing for truthiness.
  const { variacion_ingresos_pct: revenueChange, variacion_resultado_pct: resultChange } = summary
  // Number.isFinite does not convert its argument, so a null fee counts as unknown and not as 0.
  // Fees of 30, 20 and 10 give 60; with 30, null and 10 the total is null.
  const fees = [summary.comisiones_cobro, summary.impuestos_cobro, summary.impuestos_banco]
  // If any of the fees is unknown, show no total, because it would look complete.
  const allFees = fees.every(Number.isFinite) ? fees.reduce((sum, fee) => sum + fee) : null
  // The card is styled by the amount of the result, not by its change. A loss that became smaller
  // therefore still looks like a loss, while the pill beside it shows the improvement.
  const result = gainOrLossStyle(summary.resultado_operativo)

  return (
    <FigureCards>
      <FigureCard
        label={t('profit.gross_revenue')}
        icon={CollectionsIcon}
        value={formatMoney(summary.ingresos_brutos, moneda)}
        hint={
          <span className="flex flex-wrap items-center gap-x-1.5">
            {revenueChange != null && <ChangePill percent={revenueChange} />}{' '}
            <span>{t('profit.against_previous')}</span>
          </span>
        }
      />
      <FigureCard
        label={t('profit.fees_and_taxes')}
        icon={TaxesIcon}
        tone="warn"
        value={formatMoney(allFees, moneda)}
        hint={t('profit.net_collections', { share: formatPercentWithoutSpace(summary.margen_bruto_cobro_pct, 1) })}
      />
      <FigureCard
        label={t('profit.spending')}
        icon={ShoppingBagIcon}
        value={formatMoney(summary.compras_gastos, moneda)}
        hint={t('profit.spending_papers', {
          orders: formatNumber(fuentes.ordenes_compra),
          bills: formatNumber(fuentes.facturas_gastos),
        })}
      />
      <FigureCard
        label={t('profit.operating_result')}
        icon={result.icon}
        tone={result.tone}
        value={formatMoney(summary.resultado_operativo, moneda)}
        hint={
          // Show the change of the result before the margin. After the margin, it would look like a change of the
          // margin.
          <span className="flex flex-wrap items-center gap-x-1.5">
            {resultChange != null && <ChangePill percent={resultChange} />}
            <span>
              {t('profit.margin')}:{' '}
              <b className="font-semibold text-ink">{formatPercentWithoutSpace(summary.margen_operativo_pct, 1)}</b>
            </span>
          </span>
        }
      />
    </FigureCards>
  )
}
