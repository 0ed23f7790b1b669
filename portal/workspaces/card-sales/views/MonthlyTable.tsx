import type { SalesMonthRow } from '#core/api/cardSaleRecords.ts'
import { EmptyState } from '#kit/loading/ScreenState.tsx'
import type { Columns } from '#kit/table/columns.ts'
import { DataTable } from '#kit/table/DataTable.tsx'
import { formatMoney, formatNumber, formatPercent } from '#locale/formatNumbers.ts'
import { monthLabel } from '#locale/months.ts'
import { SplitBar } from '#workspaces/shared/analytics/figures/SplitBar.tsx'
import { TABLE_EDGES } from '#workspaces/shared/analytics/tables/cells.tsx'
import { FINANCED_COLOUR } from '../overview/instalmentTiers.ts'
import { useSalesTexts } from '../salesTexts.ts'

const LEAST_LENGTH = 2

/** As long as the month is against the best one, and split as its sales are. */
function MonthBar({ month: { bruto, contado, en_cuotas }, best }: { month: SalesMonthRow; best: number }) {
  const t = useSalesTexts()
  const length = Math.max((Math.abs(bruto) / best) * 100, LEAST_LENGTH)
  const financed = (Math.abs(en_cuotas) / (Math.abs(contado) + Math.abs(en_cuotas)) || 0) * length
  const parts = [
    { tip: t('sales.split_single', { amount: formatMoney(contado) }), width: length - financed, colour: 'bg-ok' },
    { tip: t('sales.split_financed', { amount: formatMoney(en_cuotas) }), width: financed, colour: FINANCED_COLOUR },
  ]
  return <SplitBar parts={parts} className="@4xl:min-w-72 min-w-36" />
}

export function MonthlyTable({ months }: { months: SalesMonthRow[] }) {
  const t = useSalesTexts()
  if (!months.length) return <EmptyState>{t('an.no_months')}</EmptyState>
  const best = Math.max(1, ...months.map(({ bruto }) => bruto))
  const columns: Columns<SalesMonthRow> = [
    {
      key: 'mes',
      header: t('an.month'),
      render: ({ mes }) => <span className="whitespace-nowrap capitalize">{monthLabel(mes)}</span>,
    },
    { key: 'ops', header: t('sales.head_operations'), align: 'right', render: (row) => formatNumber(row.operaciones) },
    {
      key: 'ticket',
      header: t('sales.head_ticket'),
      align: 'right',
      render: (row) => formatMoney(row.ticket_promedio),
    },
    {
      key: 'cuotas',
      header: t('sales.head_month_financed'),
      align: 'right',
      render: (row) => formatPercent(row.pct_en_cuotas, 1),
    },
    { key: 'split', header: t('sales.head_split'), render: (row) => <MonthBar month={row} best={best} /> },
    {
      key: 'bruto',
      header: t('sales.total'),
      align: 'right',
      render: ({ bruto }) => <span className="font-semibold">{formatMoney(bruto)}</span>,
    },
  ]
  return (
    <DataTable
      label={t('an.trend')}
      stickyFirst
      columns={columns}
      rows={months}
      rowKey={({ mes }) => mes}
      className={TABLE_EDGES}
    />
  )
}
