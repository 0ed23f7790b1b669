/*
 * Lists the promotion plans with their card, platform, stated rate and sales, and adds cost
 * columns if the user may see costs. A click hands the plan to onPick. The columns are put
 * together on each render, because the permission decides which ones exist, which one is the main
 * one and from what width the table fits.
 */
import { joinWithDots } from '#base/text.ts'
import type { NamedGroup } from '#core/api/analyticRecords.ts'
import type { PromotionPlanRow } from '#core/api/promotionRecords.ts'
import { PlatformBadge } from '#core/platforms/PlatformBadge.tsx'
import { Pill } from '#core/ui/Pill.tsx'
import { TwoLines } from '#kit/table/TwoLines.tsx'
import { formatMoney, formatNumber, formatPercent } from '#locale/formatNumbers.ts'
import { platformInitials } from '#locale/platformLogos.ts'
import { type BreakdownColumn, BreakdownTable } from '#workspaces/shared/analytics/tables/BreakdownTable.tsx'
import { formatRateIfKnown, isKnownRate, usePromotionsTexts } from '../promotionsTexts.ts'
import { PlanName } from './PlanName.tsx'
import { createCostColumns, createOperationCountColumn, MIN_WIDTH_WITH_COSTS } from './sharedColumns.tsx'

/**
 * The difference (in percentage points) from which a plan's lowest and highest rate are shown. Smaller differences come
 * from rounding.
 */
const MIN_RANGE = 0.05

/**
 * Shows the effective rate, in red if the plan has outliers, and below it the range of rates. The
 * range needs both limits and a gap above MIN_RANGE: 12.1 to 13.31 differ by 1.21 and are shown,
 * while 12.1 to 12.14 are not.
 */
function PlanRate({ alicuota_min: min, alicuota_max: max, alicuota_efectiva, fuera_de_habitual }: PromotionPlanRow) {
  const varies = min != null && max != null && Math.abs(max - min) > MIN_RANGE
  return (
    <TwoLines secondLine={varies && `${formatPercent(min, 1)}–${formatPercent(max, 1)}`}>
      <span className={fuera_de_habitual > 0 ? 'text-bad' : undefined}>{formatPercent(alicuota_efectiva)}</span>
    </TwoLines>
  )
}

type Props = { rows: PromotionPlanRow[]; seesCosts: boolean; onPick: (plan: PromotionPlanRow) => void }

export function PlansTable({ rows, seesCosts, onPick }: Props) {
  const t = usePromotionsTexts()
  // The shared cost columns lose their sort setting here, as this table is given neither a sort
  // nor a handler for it.
  const costs: Array<BreakdownColumn<PromotionPlanRow>> = [
    ...createCostColumns(t, t('promo.head_financing')).map((column) => ({ ...column, sort: undefined })),
    { key: 'alicuota', header: t('promo.head_rate'), main: true, render: (row) => <PlanRate {...row} /> },
  ]
  // Plans already have a clave, so just nombre is added to make them named groups. Sales are the
  // main column as long as the rate column, which otherwise has that role, is absent.
  return (
    <BreakdownTable<NamedGroup & PromotionPlanRow>
      label={t('promo.tab_planes')}
      rows={rows.map((row) => ({ ...row, nombre: row.plan_nombre }))}
      columns={[
        {
          key: 'plan',
          header: t('promo.plan_and_card'),
          render: ({ plataforma, plataforma_nombre: platform, plan_nombre, tarjeta, fuera_de_habitual: n }) => (
            <>
              <PlatformBadge
                platform={plataforma}
                size={22}
                fallback={platformInitials(platform)}
                className="@max-lg:hidden"
              />
              <PlanName name={plan_nombre} secondLine={joinWithDots(tarjeta, platform)}>
                {n > 0 && <Pill tone="bad">{t('promo.outliers', { n: formatNumber(n) })}</Pill>}
              </PlanName>
            </>
          ),
        },
        {
          key: 'tasa',
          header: t('promo.head_stated'),
          render: (row) => formatRateIfKnown(row.tasa_plan),
          fold: {
            into: 'cf',
            // Checks the rate before building the text, so an unknown one leaves the folded line
            // empty instead of a label without a figure.
            text: ({ tasa_plan: rate }) => (isKnownRate(rate) ? t('promo.stated', { rate: formatPercent(rate) }) : ''),
          },
        },
        {
          key: 'bruto',
          header: t('promo.gross'),
          main: !seesCosts,
          render: (row) => formatMoney(row.bruto),
        },
        ...(seesCosts ? costs : []),
        createOperationCountColumn(t),
      ]}
      fitsFrom={seesCosts ? MIN_WIDTH_WITH_COSTS : undefined}
      onPick={onPick}
      pickHint={t('promo.pick')}
      empty={t('promo.no_plans')}
    />
  )
}
