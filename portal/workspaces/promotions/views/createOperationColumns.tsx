import { joinWithDots } from '#base/text.ts'
import type { PromotedSaleRow } from '#core/api/promotionRecords.ts'
import { Pill } from '#core/ui/Pill.tsx'
import { formatDate } from '#locale/formatDates.ts'
import { formatMoney, formatPercent, MISSING } from '#locale/formatNumbers.ts'
import { PlatformLines } from '#workspaces/shared/analytics/tables/cells.tsx'
import type { ListColumn } from '#workspaces/shared/analytics/tables/ExpandableRowList.tsx'
import { formatCost, formatRateIfKnown, type PromotionsTexts } from '../promotionsTexts.ts'
import { PlanName } from './PlanName.tsx'

type Column = ListColumn<PromotedSaleRow>

/**
 * The list widths (in pixels) from which these columns are shown. In a narrower list, the open row still shows the store
 * and, if the user may see costs, the costs and rates.
 */
const MIN_WIDTHS_WITH_COSTS = { date: 480, costs: 630, plan: 860, store: 980 }
const MIN_WIDTHS = { ...MIN_WIDTHS_WITH_COSTS, plan: 640, store: 800 }

export function createOperationColumns(t: PromotionsTexts, seesCosts: boolean): Column[] {
  const minWidths = seesCosts ? MIN_WIDTHS_WITH_COSTS : MIN_WIDTHS
  const figureColumn = (key: string, header: string, shownFrom: number, render: Column['render']): Column => ({
    key,
    header,
    shownFrom,
    render,
    align: 'right',
    firstSort: 'desc',
  })
  const renderPlan = (sale: PromotedSaleRow, date?: string) => (
    <PlanName
      name={sale.plan_nombre}
      secondLine={joinWithDots(date, sale.tarjeta || MISSING, sale.cupon && `#${sale.cupon}`)}
    >
      {sale.atipico && <Pill tone="bad">{t('promo.outlier')}</Pill>}
      {sale.campana && <Pill tone="warn">{t('promo.campaign')}</Pill>}
    </PlanName>
  )
  const date = { key: 'fecha', header: t('an.date'), firstSort: 'desc' } as const
  const costs = [
    figureColumn('costo', t('promo.head_cost'), minWidths.costs, (sale) => formatCost(sale.costo_total)),
    figureColumn('alicuota', t('promo.head_sale_rate'), minWidths.costs, ({ atipico, alicuota_efectiva: rate }) => (
      <span className={atipico ? 'font-semibold text-bad' : undefined}>{formatPercent(rate)}</span>
    )),
  ]

  return [
    { ...date, shownBelow: minWidths.date, render: (sale) => renderPlan(sale, formatDate(sale.fecha)) },
    {
      ...date,
      shownFrom: minWidths.date,
      tabular: true,
      truncate: 160,
      render: ({ platform, plataforma_nombre: name, fecha }) => (
        <PlatformLines code={platform} name={name} secondLine={name}>
          {formatDate(fecha)}
        </PlatformLines>
      ),
    },
    { key: 'plan', header: t('promo.plan_and_card'), shownFrom: minWidths.date, render: (sale) => renderPlan(sale) },
    figureColumn('cuotas', t('promo.head_installments'), minWidths.plan, ({ cuotas }) =>
      cuotas == null ? MISSING : `${cuotas}x`,
    ),
    figureColumn('tasa', t('promo.head_plan_rate'), minWidths.plan, (sale) => formatRateIfKnown(sale.tasa_plan)),
    figureColumn('bruto', t('promo.gross'), 0, (sale) => formatMoney(sale.bruto)),
    ...(seesCosts ? costs : []),
    {
      key: 'sucursal',
      header: t('an.store'),
      shownFrom: minWidths.store,
      truncate: 180,
      render: (sale) => sale.comercio || t('promo.no_branch'),
    },
  ]
}
