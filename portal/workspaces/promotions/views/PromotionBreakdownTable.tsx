import type { NamedGroup } from '#core/api/analyticRecords.ts'
import type { PromotionBreakdownRow, PromotionTotals } from '#core/api/promotionRecords.ts'
import { PlatformName } from '#core/platforms/PlatformBadge.tsx'
import { formatMoney, formatPercent } from '#locale/formatNumbers.ts'
import { BreakdownTable } from '#workspaces/shared/analytics/tables/BreakdownTable.tsx'
import { Platform } from '#workspaces/shared/analytics/tables/cells.tsx'
import type { GroupKind } from '#workspaces/shared/analytics/tables/groupNameColumn.tsx'
import type { Sort } from '#workspaces/shared/analytics/tables/sorting.ts'
import { usePromotionsTexts } from '../promotionsTexts.ts'
import { createCostColumns, createOperationCountColumn, MIN_WIDTH_WITH_COSTS } from './sharedColumns.tsx'

const GROUP_HEADERS = { sucursal: 'promo.branch', tarjeta: 'an.card', plataforma: 'an.platform' } as const

type Props = {
  kind: GroupKind
  rows: PromotionBreakdownRow[]
  seesCosts: boolean
  sort: Sort
  onSort: (sort: Sort) => void
  onPick: (group: NamedGroup) => void
}

export function PromotionBreakdownTable({ kind, seesCosts, ...table }: Props) {
  const t = usePromotionsTexts()
  const figureColumn = (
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
  const share = figureColumn('participacion', t('promo.head_share'), 'pct_participacion', (part) =>
    formatPercent(part, 1),
  )
  const costs = [
    ...createCostColumns(t, t('promo.head_cf')),
    figureColumn('alicuota', t('promo.head_rate'), 'alicuota_efectiva', formatPercent),
  ]
  return (
    <BreakdownTable<PromotionBreakdownRow>
      {...table}
      label={t(`promo.tab_${kind}`)}
      columns={[
        {
          key: 'nombre',
          header: t(GROUP_HEADERS[kind]),
          sort: (row) => row.nombre,
          render: ({ clave, nombre }) =>
            kind === 'plataforma' ? (
              <Platform code={clave} name={nombre} />
            ) : (
              <PlatformName name={nombre} labelClassName="min-w-0 break-words" />
            ),
        },
        figureColumn('bruto', t('promo.promo_gross'), 'bruto', formatMoney),
        { ...share, fold: { into: 'bruto', text: share.render } },
        ...(seesCosts ? costs : []),
        { ...createOperationCountColumn(t), sort: (row) => row.operaciones },
      ]}
      fitsFrom={seesCosts ? MIN_WIDTH_WITH_COSTS : undefined}
      missing="zero"
      pickHint={t('promo.pick')}
      empty={t('promo.no_groups')}
    />
  )
}
