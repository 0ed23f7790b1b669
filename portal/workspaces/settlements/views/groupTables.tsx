import { useMemo } from 'react'
import type { NamedGroup } from '#core/api/analyticRecords.ts'
import type { SettledTotals, SettlementBreakdownRow, SettlementDayRow } from '#core/api/settlementRecords.ts'
import { Pill } from '#core/ui/Pill.tsx'
import { TwoLines } from '#kit/table/TwoLines.tsx'
import { formatDate } from '#locale/formatDates.ts'
import { formatMoney, formatNumber, formatPercent, MISSING } from '#locale/formatNumbers.ts'
import { percentOf, totalOf } from '#workspaces/shared/analytics/figures/arithmetic.ts'
import { type BreakdownColumn, BreakdownTable } from '#workspaces/shared/analytics/tables/BreakdownTable.tsx'
import { RateOnGross } from '#workspaces/shared/analytics/tables/cells.tsx'
import {
  createGroupNameColumn,
  GROUP_HEADS,
  type GroupKind,
} from '#workspaces/shared/analytics/tables/groupNameColumn.tsx'
import { type SettlementsTexts, settlementCountLabel, useSettlementsTexts } from '../settlementsTexts.ts'
import { effectiveDeductionRate } from './settledTotals.ts'

/** The table width (in pixels) from which all columns are shown without merging. */
export const MIN_WIDTH_FOR_ALL_COLUMNS = 900

/** The lowest percentage that is displayed as "100 %". */
const ALL_MATCHED = 99.5

type Column = BreakdownColumn<SettledTotals>

const countSettlements = (rows: readonly SettledTotals[]) => totalOf(rows, (row) => row.liquidaciones) ?? 0

const createAmountColumn = (key: string, header: string, field: keyof SettledTotals): Column => ({
  key,
  header,
  sort: (row) => row[field],
  render: (row) => formatMoney(row[field]),
  total: (rows) => formatMoney(totalOf(rows, (row) => row[field])),
})

/** Returns the columns that the tables by group and by day share. */
function createTotalsColumns(t: SettlementsTexts, seesTaxes: boolean) {
  const when = () => seesTaxes
  return {
    gross: createAmountColumn('bruto', t('settlement.gross'), 'bruto_liquidado'),
    fees: { ...createAmountColumn('comisiones', t('settlement.fees'), 'comisiones'), when },
    taxes: { ...createAmountColumn('impuestos', t('settlement.taxes'), 'impuestos'), when },
    count: {
      key: 'liqs',
      header: t('settlements.head_count'),
      sort: (row) => row.liquidaciones,
      render: (row) => formatNumber(row.liquidaciones),
      total: (rows) => formatNumber(countSettlements(rows)),
      fold: {
        into: 'bruto',
        text: (row) => settlementCountLabel(row.liquidaciones, t),
        total: (rows) => settlementCountLabel(countSettlements(rows), t),
      },
    },
    net: {
      ...createAmountColumn('neto', t('settlement.net'), 'neto_liquidado'),
      main: true,
      render: (row) => <span className="font-semibold">{formatMoney(row.neto_liquidado)}</span>,
    },
  } satisfies Record<string, Column>
}

function MatchedShare({ conciliadas, liquidaciones }: SettlementBreakdownRow) {
  const share = percentOf(conciliadas, liquidaciones)
  if (share == null) return MISSING
  return (
    <TwoLines secondLine={`${conciliadas}/${liquidaciones}`}>
      <Pill tone={share >= ALL_MATCHED ? 'ok' : 'neutral'}>{formatPercent(share, 0)}</Pill>
    </TwoLines>
  )
}

type BreakdownProps = {
  kind: GroupKind
  rows: SettlementBreakdownRow[]
  search: string
  puedeVerImpuestos: boolean
  puedeVerConciliacion: boolean
  onSelect?: (group: NamedGroup) => void
}

export function SettlementBreakdownTable(props: BreakdownProps) {
  const { kind, rows, search, puedeVerImpuestos, puedeVerConciliacion, onSelect } = props
  const t = useSettlementsTexts()
  const header = t(kind === 'tarjeta' ? 'settlements.head_card' : GROUP_HEADS[kind])
  const columns = useMemo((): Array<BreakdownColumn<SettlementBreakdownRow>> => {
    const { gross, fees, taxes, count, net } = createTotalsColumns(t, puedeVerImpuestos)
    const rate: Column = {
      key: 'alicuota',
      header: t('settlements.head_group_rate'),
      when: () => puedeVerImpuestos,
      sort: (row) => row.alicuota_efectiva,
      render: (row) => <RateOnGross rate={row.alicuota_efectiva} />,
      total: (shown) => <RateOnGross rate={effectiveDeductionRate(shown)} />,
    }
    const formatMatchedShare = (shown: readonly SettlementBreakdownRow[]) =>
      formatPercent(percentOf(totalOf(shown, (row) => row.conciliadas) ?? 0, countSettlements(shown)), 0)
    const matchedShareText = (shown: readonly SettlementBreakdownRow[]) =>
      t('settlements.matched_share', { share: formatMatchedShare(shown) })
    const matched: BreakdownColumn<SettlementBreakdownRow> = {
      key: 'conciliado',
      header: t('settlements.head_matched'),
      when: () => puedeVerConciliacion,
      render: (row) => <MatchedShare {...row} />,
      total: formatMatchedShare,
      fold: { into: 'neto', text: (row) => matchedShareText([row]), total: matchedShareText },
    }
    return [{ ...createGroupNameColumn(kind, t), header }, gross, fees, taxes, rate, count, matched, net]
  }, [kind, header, t, puedeVerImpuestos, puedeVerConciliacion])

  return (
    <BreakdownTable<SettlementBreakdownRow>
      label={header}
      columns={columns}
      rows={rows}
      search={search}
      sort={{ key: 'neto', dir: 'desc' }}
      fitsFrom={MIN_WIDTH_FOR_ALL_COLUMNS}
      onPick={onSelect}
      empty={t(`settlements.no_${kind}`)}
    />
  )
}

export function SettlementsByDayTable(props: { rows: SettlementDayRow[]; puedeVerImpuestos: boolean }) {
  const t = useSettlementsTexts()
  const { gross, fees, taxes, count, net } = createTotalsColumns(t, props.puedeVerImpuestos)
  const day: BreakdownColumn<NamedGroup> = {
    key: 'fecha',
    header: t('an.date'),
    tabular: true,
    render: ({ nombre }) => nombre,
    total: (days) => t('settlements.period_total', { n: formatNumber(days.length) }),
  }
  const rate: Column = {
    key: 'alicuota',
    header: t('settlement.head_rate'),
    when: () => props.puedeVerImpuestos,
    render: (row) => formatPercent(row.alicuota_efectiva),
    total: (days) => formatPercent(effectiveDeductionRate(days)),
  }
  return (
    <BreakdownTable<NamedGroup & SettledTotals>
      label={t('settlements.by_day')}
      columns={[day, count, gross, fees, taxes, rate, net].map((column) => ({
        ...column,
        sort: undefined,
        fold: undefined,
      }))}
      rows={props.rows.map((row) => ({ ...row, clave: row.fecha, nombre: formatDate(row.fecha) }))}
      fitsFrom={MIN_WIDTH_FOR_ALL_COLUMNS}
      empty={t('settlements.no_days')}
    />
  )
}
