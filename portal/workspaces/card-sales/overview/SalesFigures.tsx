import { joinWithDots } from '#base/text.ts'
import type { Figure } from '#core/api/analyticRecords.ts'
import type { SalesSummary } from '#core/api/cardSaleRecords.ts'
import {
  CheckCircleIcon,
  ClockIcon,
  CollectionsIcon,
  CreditCardIcon,
  ShoppingBagIcon,
  TaxesIcon,
} from '#locale/brivokUiIcons.ts'
import { formatMoney, formatNumber, formatPercent } from '#locale/formatNumbers.ts'
import { FigureCard, FigureCards, FigureFacts } from '#workspaces/shared/analytics/figures/FigureCards.tsx'
import { PeriodDeltaBadge } from '#workspaces/shared/analytics/figures/PeriodDeltaBadge.tsx'
import { formatOperationCount, useSalesTexts } from '../salesTexts.ts'

/** Shows the cost of financing if the user may see it, otherwise the percentage of settled sales. */
function CostOrSettledFigure({ summary }: { summary: SalesSummary }) {
  const t = useSalesTexts()
  const { costo_financiero: cost, alicuota_financiacion: rate, sin_liquidar_operaciones: unsettled } = summary
  const hasShare = summary.pct_liquidadas != null
  const share = formatPercent(summary.pct_liquidadas, 1)
  const n = formatNumber(unsettled)

  if (summary.puede_ver_impuestos && cost != null) {
    return (
      <FigureCard
        label={t('sales.cost')}
        icon={TaxesIcon}
        value={formatMoney(cost)}
        side={rate != null && t('sales.cost_rate', { rate: formatPercent(rate) })}
        hint={joinWithDots(
          hasShare && t('sales.settled_share', { share }),
          unsettled > 0 && t('sales.unsettled_count', { n }),
        )}
      />
    )
  }
  if (unsettled > 0) {
    return (
      <FigureCard
        label={t('sales.pending')}
        icon={ClockIcon}
        tone="warn"
        value={formatMoney(summary.sin_liquidar_bruto, null, String(unsettled))}
        side={hasShare && t('sales.batched', { share })}
        hint={t('sales.pending_hint', { n })}
      />
    )
  }
  // If nothing was sold, do not show the result in green.
  const sold = summary.operaciones > 0
  return (
    <FigureCard
      label={t('sales.backed')}
      icon={CheckCircleIcon}
      tone={sold ? 'ok' : undefined}
      value={share}
      side={formatOperationCount(summary.liquidadas_operaciones, t)}
      hint={sold && t('sales.backed_hint')}
    />
  )
}

export function SalesFigures({ summary, dailyAverage }: { summary: SalesSummary; dailyAverage: Figure }) {
  const t = useSalesTexts()
  const {
    operaciones,
    anterior,
    ticket_en_cuotas: financed,
    ticket_contado: single,
    contado_bruto,
    pct_en_cuotas,
  } = summary
  return (
    <FigureCards>
      <FigureCard
        label={t('sales.total')}
        icon={ShoppingBagIcon}
        value={formatMoney(summary.bruto_vendido)}
        badge={<PeriodDeltaBadge current={summary.bruto_vendido} previous={anterior?.bruto_vendido} />}
        side={dailyAverage != null && t('sales.a_day', { amount: formatMoney(dailyAverage) })}
        hint={t('sales.in_period', { n: formatNumber(operaciones) })}
      />
      <FigureCard
        label={t('sales.ticket')}
        icon={CollectionsIcon}
        tone="accent"
        value={formatMoney(summary.ticket_promedio)}
        badge={<PeriodDeltaBadge current={summary.ticket_promedio} previous={anterior?.ticket_promedio} />}
        side={formatOperationCount(operaciones, t)}
        hint={
          financed != null && single != null ? (
            <FigureFacts
              facts={[
                t('sales.ticket_financed', { amount: formatMoney(financed) }),
                t('sales.ticket_single', { amount: formatMoney(single) }),
              ]}
            />
          ) : (
            t('sales.ticket_hint')
          )
        }
      />
      <FigureCard
        label={t('sales.financed')}
        icon={CreditCardIcon}
        value={formatMoney(summary.en_cuotas_bruto)}
        side={pct_en_cuotas != null && t('sales.of_total', { share: formatPercent(pct_en_cuotas, 1) })}
        hint={
          contado_bruto == null
            ? t('sales.financed_count', {
                n: formatNumber(summary.en_cuotas_operaciones),
              })
            : t('sales.single_hint', {
                amount: formatMoney(contado_bruto),
                n: formatNumber(summary.contado_operaciones),
              })
        }
      />
      <CostOrSettledFigure summary={summary} />
    </FigureCards>
  )
}
