import type { ReactNode } from 'react'
import { joinWithDots } from '#base/text.ts'
import { useMediaQuery } from '#base/useMediaQuery.ts'
import type { OverdueSettlement } from '#core/api/cardReconciliationRecords.ts'
import { PlatformName } from '#core/platforms/PlatformBadge.tsx'
import type { Columns } from '#kit/table/columns.ts'
import { DataTable } from '#kit/table/DataTable.tsx'
import { formatMoney, MISSING } from '#locale/formatNumbers.ts'
import { TwoLineCell } from '../../shared/page/RecordTable.tsx'
import { type Texts, useReconcileTexts } from '../texts.ts'
import { type AttentionItem, type ItemOf, isLongOverdue, type ListKey, overdueLabel } from './attentionLists.ts'

const renderDate = (item: AttentionItem) => item.date
const renderOrigin = (item: AttentionItem) => <PlatformName name={item.origin} size={18} />
const renderAmount = (item: AttentionItem) => (
  <span className={item.kind === 'diferencia' ? 'text-warn' : undefined}>{formatMoney(item.amount)}</span>
)
const renderDaysOverdue = (row: OverdueSettlement, text: ReactNode = row.dias) => (
  <span className={isLongOverdue(row) ? 'font-medium text-bad' : undefined}>{text}</span>
)

const createWideColumns = (t: Texts): { [List in ListKey]: Columns<ItemOf[List]> } => ({
  pendientes: [
    { key: 'date', header: t('rec.th_paydate'), tabular: true, render: renderDate },
    { key: 'origin', header: t('rec.th_platform'), render: renderOrigin },
    { key: 'number', header: t('rec.th_settlement'), align: 'right', render: ({ row }) => row.liquidacion },
    { key: 'bank', header: t('rec.th_bank_col'), render: ({ row }) => row.banco || MISSING },
    { key: 'amount', header: t('rec.th_net'), align: 'right', render: renderAmount },
    { key: 'days', header: t('rec.th_days'), align: 'right', render: ({ row }) => renderDaysOverdue(row) },
  ],
  sin_identificar: [
    { key: 'date', header: t('rec.th_date'), tabular: true, render: renderDate },
    { key: 'origin', header: t('rec.th_bank_col'), render: renderOrigin },
    { key: 'line', header: t('rec.th_desc'), truncate: 340, render: ({ row }) => row.descripcion },
    { key: 'amount', header: t('rec.th_amount'), align: 'right', render: renderAmount },
  ],
  diferencias: [
    { key: 'date', header: t('rec.th_date'), tabular: true, render: renderDate },
    { key: 'origin', header: t('rec.th_platform'), render: renderOrigin },
    { key: 'number', header: t('rec.th_settlement'), align: 'right', render: ({ row }) => row.liquidacion },
    { key: 'gross', header: t('rec.th_gross'), align: 'right', render: ({ row }) => formatMoney(row.bruto) },
    {
      key: 'sales',
      header: t('rec.th_sales_sum'),
      align: 'right',
      render: ({ row }) => (
        <>
          <span>{formatMoney(row.ventas)}</span> <span className="text-muted">({row.cantidad_ventas})</span>
        </>
      ),
    },
    { key: 'amount', header: t('rec.th_diff'), align: 'right', render: renderAmount },
  ],
})

/** Returns the columns for phones: the origin and the amount, each with a second line. The rest is in the drawer. */
function createTwoLineColumns(wide: Columns<AttentionItem>, t: Texts): Columns<AttentionItem> {
  const secondLines: Record<string, (item: AttentionItem) => ReactNode> = {
    origin: ({ kind, row, date }) => joinWithDots(date, kind !== 'sin_identificar' && row.liquidacion),
    amount: ({ kind, row }) => kind === 'pendiente' && renderDaysOverdue(row, overdueLabel(row, t)),
  }
  return wide
    .filter(({ key }) => key in secondLines)
    .map((column) => ({
      ...column,
      render: (item, index) => (
        <TwoLineCell secondLine={secondLines[column.key]?.(item)}>{column.render(item, index)}</TwoLineCell>
      ),
    }))
}

type Props = {
  list: ListKey
  items: AttentionItem[]
  label: string
  empty: ReactNode
  onOpen: (item: AttentionItem) => void
}

/** Shows one of the three lists. All `items` must belong to `list`. */
export function AttentionTable({ list, items, onOpen, ...table }: Props) {
  const t = useReconcileTexts()
  const isNarrow = useMediaQuery('(width < 768px)')
  const columns = createWideColumns(t)[list] as Columns<AttentionItem>
  return (
    <DataTable
      {...table}
      key={list}
      sticky
      maxHeight={460}
      columns={isNarrow ? createTwoLineColumns(columns, t) : columns}
      rows={items}
      rowKey={({ kind, row }, index) => (kind === 'sin_identificar' ? index : `${row.plataforma} ${row.liquidacion}`)}
      onRowClick={onOpen}
      className="print:max-h-none!"
    />
  )
}
