/*
 * Shows card sales by month as a table in which one column is a bar. The highest monthly total is
 * found once for the whole table and passed to each bar, so that bar lengths can be compared
 * between rows. Each bar then splits its own length between sales paid at once and sales in
 * installments.
 */
import type { SalesMonthRow } from '#core/api/cardSaleRecords.ts'
import { formatMoney, formatNumber, formatPercent } from '#locale/formatNumbers.ts'
import { SplitBar } from '#workspaces/shared/analytics/figures/SplitBar.tsx'
import { type MonthColumn, MonthsTable } from '#workspaces/shared/analytics/tables/MonthsTable.tsx'
import { FINANCED_COLOR } from '../overview/installmentTiers.ts'
import { useSalesTexts } from '../salesTexts.ts'
import { MIN_WIDTH_FOR_ALL_COLUMNS } from './groupTables.tsx'

const MIN_LENGTH = 2

/**
 * A bar for a month. Its length shows the sales compared with the best month, its colors the parts paid at once and in
 * installments.
 */
function MonthBar({ month: { bruto, contado, en_cuotas }, best }: { month: SalesMonthRow; best: number }) {
  const t = useSalesTexts()
  // Widths are percentages, and absolute values keep them positive in a month with a negative
  // total. With bruto 500 and best 1000 the length is 50. A tiny month still gets MIN_LENGTH, so
  // its bar stays visible.
  const length = Math.max((Math.abs(bruto) / best) * 100, MIN_LENGTH)
  // With contado 300, en_cuotas 200 and a length of 50, this is 200 / 500 * 50 = 20, which leaves
  // 30 for the other part. If both amounts are 0, the division gives NaN and `|| 0` makes the
  // financed part empty.
  const financed = (Math.abs(en_cuotas) / (Math.abs(contado) + Math.abs(en_cuotas)) || 0) * length
  const parts = [
    { tip: t('sales.split_single', { amount: formatMoney(contado) }), width: length - financed, color: 'bg-ok' },
    { tip: t('sales.split_financed', { amount: formatMoney(en_cuotas) }), width: financed, color: FINANCED_COLOR },
  ]
  return <SplitBar parts={parts} className="@4xl:min-w-72 min-w-36" />
}

export function MonthlyTable({ months }: { months: SalesMonthRow[] }) {
  const t = useSalesTexts()
  // The 1 keeps MonthBar from dividing by zero or a negative number if there are no months or none
  // with positive sales.
  const best = Math.max(1, ...months.map(({ bruto }) => bruto))
  const columns: Array<MonthColumn<SalesMonthRow>> = [
    { key: 'ops', header: t('sales.head_operations'), render: (row) => formatNumber(row.operaciones) },
    { key: 'ticket', header: t('sales.head_ticket'), render: (row) => formatMoney(row.ticket_promedio) },
    { key: 'cuotas', header: t('sales.head_month_financed'), render: (row) => formatPercent(row.pct_en_cuotas, 1) },
    {
      key: 'split',
      header: t('sales.head_split'),
      align: 'left',
      render: (row) => <MonthBar month={row} best={best} />,
    },
    {
      key: 'bruto',
      header: t('sales.total'),
      main: true,
      render: ({ bruto }) => <span className="font-semibold">{formatMoney(bruto)}</span>,
    },
  ]
  return <MonthsTable months={months} columns={columns} fitsFrom={MIN_WIDTH_FOR_ALL_COLUMNS} />
}
