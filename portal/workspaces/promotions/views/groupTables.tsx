import { joinFacts } from '#base/text.ts'
import type { Figure, NamedGroup } from '#core/api/analyticRecords.ts'
import type {
  CampaignRow,
  PromotionBreakdownRow,
  PromotionPlanRow,
  PromotionTotals,
} from '#core/api/promotionRecords.ts'
import { PlatformBadge, PlatformName } from '#core/platforms/PlatformBadge.tsx'
import { Pill } from '#core/ui/Pill.tsx'
import { TwoLines } from '#kit/table/TwoLines.tsx'
import { formatMoney, formatNumber, formatPercent } from '#locale/formatNumbers.ts'
import { platformInitials } from '#locale/kind.ts'
import { magnitudeOf, totalOf } from '#workspaces/shared/analytics/figures/arithmetic.ts'
import { type BreakdownColumn, BreakdownTable } from '#workspaces/shared/analytics/tables/BreakdownTable.tsx'
import { Platform } from '#workspaces/shared/analytics/tables/cells.tsx'
import { type GroupKind, rowsShown } from '#workspaces/shared/analytics/tables/groupColumn.tsx'
import type { Sort } from '#workspaces/shared/analytics/tables/sorting.ts'
import {
  formatCost,
  formatStatedRate,
  hasStatedRate,
  type PromotionsTexts,
  usePromotionsTexts,
} from '../promotionsTexts.ts'
import { PlanName } from './PlanName.tsx'

/** In percentage points: below it, a plan's lowest and highest rate differ only by rounding. */
const LEAST_RANGE = 0.05
/** In pixels, for all nine columns. */
const FITS_COSTS = 940
const GROUP_HEADS = { sucursal: 'promo.branch', tarjeta: 'an.card', plataforma: 'an.platform' } as const

type Table<Row> = { rows: Row[]; seesCosts: boolean }

/** A cost of each row, and of all of them together. */
const costColumn = (
  key: string,
  header: string,
  costOf: (row: PromotionTotals) => Figure,
): BreakdownColumn<PromotionTotals> => ({
  key,
  header,
  render: (row) => formatCost(costOf(row)),
  total: (rows) => formatCost(totalOf(rows, costOf)),
})

/** What plans and breakdowns have in common, from the parts of the cost to their total. */
const costColumns = (t: PromotionsTexts, financingHead: string): Array<BreakdownColumn<PromotionTotals>> => [
  costColumn('cf', financingHead, (row) => row.costo_financiero),
  costColumn('iva', t('promo.head_vat'), (row) => row.iva_costo_financiero),
  costColumn('td', t('promo.head_fee'), (row) => row.tasa_directa),
  {
    ...costColumn('costo', t('promo.head_cost'), (row) => row.costo_total),
    main: true,
    sort: (row) => magnitudeOf(row.costo_total),
    render: (row) => <span className="font-semibold">{formatCost(row.costo_total)}</span>,
  },
]

const soldInAll = (rows: readonly PromotionTotals[]) => formatMoney(totalOf(rows, (row) => row.bruto))
const countOf = (rows: readonly PromotionTotals[]) => totalOf(rows, (row) => row.operaciones) ?? 0

const countColumn = (t: PromotionsTexts): BreakdownColumn<PromotionTotals> => ({
  key: 'ops',
  header: t('promo.head_ops'),
  render: (row) => formatNumber(row.operaciones),
  total: (rows) => formatNumber(countOf(rows)),
  fold: {
    into: 'bruto',
    text: (row) => t('promo.ops', { n: formatNumber(row.operaciones) }),
    total: (rows) => t('promo.ops', { n: formatNumber(countOf(rows)) }),
  },
})

function PlanRate({ alicuota_min: min, alicuota_max: max, alicuota_efectiva, fuera_de_habitual }: PromotionPlanRow) {
  const varies = min != null && max != null && Math.abs(max - min) > LEAST_RANGE
  return (
    <TwoLines under={varies && `${formatPercent(min, 1)}–${formatPercent(max, 1)}`}>
      <span className={fuera_de_habitual > 0 ? 'text-bad' : undefined}>{formatPercent(alicuota_efectiva)}</span>
    </TwoLines>
  )
}

export function PlansTable({
  rows,
  seesCosts,
  onPick,
}: Table<PromotionPlanRow> & { onPick: (plan: PromotionPlanRow) => void }) {
  const t = usePromotionsTexts()
  const costs: Array<BreakdownColumn<PromotionPlanRow>> = [
    ...costColumns(t, t('promo.head_financing')).map((column) => ({ ...column, sort: undefined })),
    { key: 'alicuota', header: t('promo.head_rate'), main: true, render: (row) => <PlanRate {...row} /> },
  ]
  return (
    <BreakdownTable<NamedGroup & PromotionPlanRow>
      label={t('promo.tab_planes')}
      rows={rows.map((row) => ({ ...row, nombre: row.plan_nombre }))}
      columns={[
        {
          key: 'plan',
          header: t('promo.plan_and_card'),
          total: rowsShown(t),
          render: ({ plataforma, plataforma_nombre: platform, plan_nombre, tarjeta, fuera_de_habitual: n }) => (
            <>
              <PlatformBadge
                platform={plataforma}
                size={22}
                fallback={platformInitials(platform)}
                className="@max-lg:hidden"
              />
              <PlanName name={plan_nombre} under={joinFacts(tarjeta, platform)}>
                {n > 0 && <Pill tone="bad">{t('promo.outliers', { n: formatNumber(n) })}</Pill>}
              </PlanName>
            </>
          ),
        },
        {
          key: 'tasa',
          header: t('promo.head_stated'),
          render: (row) => formatStatedRate(row.tasa_plan),
          fold: {
            into: 'cf',
            text: ({ tasa_plan: rate }) =>
              hasStatedRate(rate) ? t('promo.stated', { rate: formatPercent(rate) }) : '',
          },
        },
        {
          key: 'bruto',
          header: t('promo.gross'),
          main: !seesCosts,
          render: (row) => formatMoney(row.bruto),
          total: soldInAll,
        },
        ...(seesCosts ? costs : []),
        countColumn(t),
      ]}
      fitsFrom={seesCosts ? FITS_COSTS : undefined}
      onPick={onPick}
      pickHint={t('promo.pick')}
      empty={t('promo.no_plans')}
    />
  )
}

type BreakdownProps = { kind: GroupKind; sort: Sort; onSort: (sort: Sort) => void; onPick: (group: NamedGroup) => void }

export function PromotionBreakdownTable({ kind, seesCosts, ...table }: Table<PromotionBreakdownRow> & BreakdownProps) {
  const t = usePromotionsTexts()
  const figure = (
    key: string,
    header: string,
    field: keyof PromotionTotals | 'pct_participacion',
    format: (value: number | null) => string,
  ) => ({
    key,
    header,
    sort: (row: PromotionBreakdownRow) => row[field],
    render: (row: PromotionBreakdownRow) => format(row[field]),
  })
  const share = figure('participacion', t('promo.head_share'), 'pct_participacion', (part) => formatPercent(part, 1))
  const costs = [
    ...costColumns(t, t('promo.head_cf')),
    figure('alicuota', t('promo.head_rate'), 'alicuota_efectiva', formatPercent),
  ]
  return (
    <BreakdownTable<PromotionBreakdownRow>
      {...table}
      label={t(`promo.tab_${kind}`)}
      columns={[
        {
          key: 'nombre',
          header: t(GROUP_HEADS[kind]),
          sort: (row) => row.nombre,
          total: rowsShown(t),
          render: ({ clave, nombre }) =>
            kind === 'plataforma' ? (
              <Platform code={clave} name={nombre} />
            ) : (
              <PlatformName name={nombre} labelClassName="min-w-0 break-words" />
            ),
        },
        { ...figure('bruto', t('promo.promo_gross'), 'bruto', formatMoney), total: soldInAll },
        { ...share, fold: { into: 'bruto', text: share.render } },
        ...(seesCosts ? costs : []),
        { ...countColumn(t), sort: (row) => row.operaciones },
      ]}
      fitsFrom={seesCosts ? FITS_COSTS : undefined}
      missing="zero"
      pickHint={t('promo.pick')}
      empty={t('promo.no_groups')}
    />
  )
}

export function CampaignsTable({ rows, seesCosts }: Table<CampaignRow>) {
  const t = usePromotionsTexts()
  const count = (value: Figure) => formatNumber(value ?? 0)
  const figure = (
    header: string,
    key: Exclude<keyof CampaignRow, 'plataforma' | 'plataforma_nombre'>,
    format: (value: Figure) => string,
  ): BreakdownColumn<CampaignRow> => ({
    key,
    header,
    render: (row) => format(row[key]),
    total: (shown) => format(totalOf(shown, (row) => row[key])),
  })
  return (
    <BreakdownTable<NamedGroup & CampaignRow>
      label={t('promo.tab_campanas')}
      rows={rows.map((row) => ({ ...row, clave: row.plataforma, nombre: row.plataforma_nombre }))}
      columns={[
        {
          key: 'nombre',
          header: t('an.platform'),
          render: ({ clave, nombre }) => <Platform code={clave} name={nombre} />,
          total: rowsShown(t),
        },
        figure(t('promo.campaign_sales'), 'ventas_campana', count),
        figure(t('promo.campaign_gross'), 'bruto_campana', formatMoney),
        figure(t('promo.campaign_settlements'), 'liquidaciones_campana', count),
        {
          ...figure(t('promo.campaign_charge'), 'cargo_campana', formatCost),
          main: true,
          when: () => seesCosts,
          render: (row) => <span className="font-semibold">{formatCost(row.cargo_campana)}</span>,
        },
      ]}
      empty={t('promo.no_groups')}
    />
  )
}
