import type { SettlementMonthRow } from '#core/api/settlementRecords.ts'
import { formatMoney, formatNumber, formatPercent } from '#locale/formatNumbers.ts'
import { SplitBar } from '#workspaces/shared/analytics/figures/SplitBar.tsx'
import { type MonthColumn, MonthsTable } from '#workspaces/shared/analytics/tables/MonthsTable.tsx'
import { settlementCountLabel, useSettlementsTexts } from '../settlementsTexts.ts'
import { MIN_WIDTH_FOR_ALL_COLUMNS } from './groupTables.tsx'
import { monthBarLengths } from './settledTotals.ts'

function MonthBar({ month, months }: { month: SettlementMonthRow; months: SettlementMonthRow[] }) {
  const t = useSettlementsTexts()
  const { net, deducted } = monthBarLengths(month, months)
  const parts = [
    { tip: t('settlements.part_net', { amount: formatMoney(month.neto) }), width: net, color: 'bg-ok' },
    {
      tip: t('settlements.part_deducted', { amount: formatMoney(month.descuentos) }),
      width: deducted,
      color: 'bg-fixed-accent',
    },
  ]
  return <SplitBar parts={parts} className="@5xl:min-w-60 min-w-20" />
}

export function TrendTable({ months, seesTaxes }: { months: SettlementMonthRow[]; seesTaxes: boolean }) {
  const t = useSettlementsTexts()
  const when = () => seesTaxes
  const columns: Array<MonthColumn<SettlementMonthRow>> = [
    {
      key: 'liqs',
      header: t('settlements.head_count'),
      render: (row) => formatNumber(row.liquidaciones),
      fold: { into: 'bruto', text: (row) => settlementCountLabel(row.liquidaciones, t) },
    },
    { key: 'bruto', header: t('settlement.gross'), render: (row) => formatMoney(row.bruto) },
    { key: 'comisiones', header: t('settlement.fees'), when, render: (row) => formatMoney(row.comisiones) },
    { key: 'impuestos', header: t('settlement.taxes'), when, render: (row) => formatMoney(row.impuestos) },
    { key: 'alicuota', header: t('settlement.head_rate'), when, render: (row) => formatPercent(row.alicuota_efectiva) },
    {
      key: 'composicion',
      header: t('settlements.head_composition'),
      align: 'left',
      render: (row) => <MonthBar month={row} months={months} />,
    },
    {
      key: 'neto',
      header: t('settlements.net'),
      main: true,
      render: ({ neto }) => <span className="font-semibold">{formatMoney(neto)}</span>,
    },
  ]
  return <MonthsTable months={months} columns={columns} fitsFrom={MIN_WIDTH_FOR_ALL_COLUMNS} />
}
