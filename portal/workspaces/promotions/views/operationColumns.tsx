import { joinFacts } from '#base/text.ts'
import type { PromotedSaleRow } from '#core/api/promotionRecords.ts'
import { Pill } from '#core/ui/Pill.tsx'
import { formatDate } from '#locale/formatDates.ts'
import { formatMoney, formatPercent, MISSING } from '#locale/formatNumbers.ts'
import { PlatformLines } from '#workspaces/shared/analytics/tables/cells.tsx'
import type { ListColumn } from '#workspaces/shared/analytics/tables/OpenRowList.tsx'
import { formatCost, formatStatedRate, type PromotionsTexts } from '../promotionsTexts.ts'
import { PlanName } from './PlanName.tsx'

type Column = ListColumn<PromotedSaleRow>

/** The list widths in pixels from which there is space for another column. Hidden columns are shown in the open row. */
const ROOM_WITH_COSTS = { date: 480, costs: 630, plan: 860, store: 1020 }
const ROOM = { ...ROOM_WITH_COSTS, plan: 640, store: 800 }

export function operationColumns(t: PromotionsTexts, seesCosts: boolean): Column[] {
  const room = seesCosts ? ROOM_WITH_COSTS : ROOM
  const figure = (key: string, header: string, shownFrom: number, render: Column['render']): Column => ({
    key,
    header,
    shownFrom,
    render,
    align: 'right',
    firstSort: 'desc',
  })
  const planOf = (sale: PromotedSaleRow, date?: string) => (
    <PlanName
      name={sale.plan_nombre}
      secondLine={joinFacts(date, sale.tarjeta || MISSING, sale.cupon && `#${sale.cupon}`)}
    >
      {sale.atipico && <Pill tone="bad">{t('promo.outlier')}</Pill>}
      {sale.campana && <Pill tone="warn">{t('promo.campaign')}</Pill>}
    </PlanName>
  )
  const date = { key: 'fecha', header: t('an.date'), firstSort: 'desc' } as const
  const costs = [
    figure('costo', t('promo.head_cost'), room.costs, (sale) => formatCost(sale.costo_total)),
    figure('alicuota', t('promo.head_sale_rate'), room.costs, ({ atipico, alicuota_efectiva: rate }) => (
      <span className={atipico ? 'font-semibold text-bad' : undefined}>{formatPercent(rate)}</span>
    )),
  ]

  return [
    { ...date, shownBelow: room.date, render: (sale) => planOf(sale, formatDate(sale.fecha)) },
    {
      ...date,
      shownFrom: room.date,
      tabular: true,
      truncate: 160,
      render: ({ platform, plataforma_nombre: name, fecha }) => (
        <PlatformLines code={platform} name={name} secondLine={name}>
          {formatDate(fecha)}
        </PlatformLines>
      ),
    },
    { key: 'plan', header: t('promo.plan_and_card'), shownFrom: room.date, render: (sale) => planOf(sale) },
    figure('cuotas', t('promo.head_instalments'), room.plan, ({ cuotas }) => (cuotas == null ? MISSING : `${cuotas}x`)),
    figure('tasa', t('promo.head_plan_rate'), room.plan, (sale) => formatStatedRate(sale.tasa_plan)),
    figure('bruto', t('promo.gross'), 0, (sale) => formatMoney(sale.bruto)),
    ...(seesCosts ? costs : []),
    {
      key: 'sucursal',
      header: t('an.store'),
      shownFrom: room.store,
      truncate: 180,
      render: (sale) => sale.comercio || t('promo.no_branch'),
    },
  ]
}
