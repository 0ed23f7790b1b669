/*
 * Shows the payouts summed by platform, store or card in one shared table layout. `kind` selects
 * the heading, the label and how the name is drawn, while the rows, the sort order and the
 * handlers pass straight through to `BreakdownTable`. The parent therefore owns the sort order and
 * decides what a picked group does.
 */
import type { PayoutGroupRow } from '#core/api/collectionRecords.ts'
import { formatMoney, formatNumber, formatPercent } from '#locale/formatNumbers.ts'
import { percentOf } from '#workspaces/shared/analytics/figures/arithmetic.ts'
import { type BreakdownColumn, BreakdownTable } from '#workspaces/shared/analytics/tables/BreakdownTable.tsx'
import { Platform } from '#workspaces/shared/analytics/tables/cells.tsx'
import type { GroupKind } from '#workspaces/shared/analytics/tables/groupNameColumn.tsx'
import type { Sort } from '#workspaces/shared/analytics/tables/sorting.ts'
import { useCollectionsTexts } from '../collectionsTexts.ts'

const GROUP_HEADERS = { plataforma: 'an.platform', sucursal: 'collections.branch', tarjeta: 'an.card' } as const

/**
 * Shows matched payouts against all payouts of a group, for example `3 / 4 (75%)`. A missing count
 * is written as 0 but goes into the share as null, so that unknown is not treated as zero matched.
 * The highlight needs a share of exactly 100, checked before the percentage is formatted without
 * decimals.
 */
function MatchedCount({ conciliadas, liquidaciones }: PayoutGroupRow) {
  const share = percentOf(conciliadas ?? null, liquidaciones)
  return (
    <>
      <span className={share === 100 ? 'font-semibold text-ok' : undefined}>
        {`${formatNumber(conciliadas ?? 0)} / ${formatNumber(liquidaciones)}`}
      </span>
      {share != null && <span className="text-muted">{` (${formatPercent(share, 0)})`}</span>}
    </>
  )
}

type Props = {
  kind: GroupKind
  rows: PayoutGroupRow[]
  seesBank: boolean
  sort: Sort
  onSort: (sort: Sort) => void
  onPick: (group: PayoutGroupRow) => void
}

export function PayoutGroupTable({ kind, seesBank, ...table }: Props) {
  const t = useCollectionsTexts()
  // The keys are what the sort order refers to: the initial `groupSort` names `neto`, so renaming
  // that key would break the default order. The `sort` functions return the raw values, because
  // formatted money would sort as text.
  const columns: Array<BreakdownColumn<PayoutGroupRow>> = [
    {
      key: 'nombre',
      header: t(GROUP_HEADERS[kind]),
      sort: (row) => row.nombre,
      render: ({ clave, nombre }) =>
        kind === 'plataforma' ? (
          <Platform code={clave} name={nombre} size={22} />
        ) : (
          <span className="truncate">{nombre}</span>
        ),
    },
    {
      key: 'bruto',
      header: t('collections.gross'),
      sort: (row) => row.bruto_liquidado,
      render: (row) => formatMoney(row.bruto_liquidado),
    },
    {
      key: 'neto',
      header: t('collections.head_group_net'),
      main: true,
      sort: (row) => row.neto_liquidado,
      render: (row) => <span className="font-semibold">{formatMoney(row.neto_liquidado)}</span>,
    },
    {
      key: 'conciliadas',
      header: t('collections.head_matched'),
      // Without the bank right, the matched column is left out as a whole.
      when: () => seesBank,
      sort: (row) => row.conciliadas,
      render: (row) => <MatchedCount {...row} />,
    },
    {
      key: 'liqs',
      header: t('collections.head_count'),
      // `fold.into` refers to another column by its key, here `bruto`, so the two must be changed
      // together.
      sort: (row) => row.liquidaciones,
      render: (row) => formatNumber(row.liquidaciones),
      fold: { into: 'bruto', text: (row) => t('collections.month_count', { n: formatNumber(row.liquidaciones) }) },
    },
  ]
  return (
    <BreakdownTable
      {...table}
      label={t(`collections.view_${kind}`)}
      columns={columns}
      missing="zero"
      fitsFrom={720}
      empty={t('collections.no_groups')}
    />
  )
}
