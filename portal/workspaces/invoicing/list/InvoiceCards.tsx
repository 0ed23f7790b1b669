import { memo } from 'react'
import { classNames } from '#core/ui/classNames.ts'
import { formatDate } from '#locale/formatDates.ts'
import { formatAmount } from '../invoice/amounts.ts'
import { InvoiceStatePill } from '../parts/InvoiceStatePill.tsx'
import type { InvoiceListRow } from './listRows.ts'
import { type RowsProps, RowTick } from './rowControls.tsx'

type CardProps = Pick<RowsProps, 'onSelection' | 'onOpen'> & { row: InvoiceListRow; ticked: boolean }

const InvoiceCard = memo(({ row, ticked, onSelection, onOpen }: CardProps) => {
  return (
    <li
      className={classNames(
        // The list grows to thousands: a card out of sight is not laid out.
        'relative grid grid-cols-1 gap-2 rounded-control border p-3 [contain-intrinsic-size:auto_96px] [content-visibility:auto]',
        ticked && 'border-accent/40 bg-accent-soft/45',
      )}
    >
      <div className="flex h-5.5 items-center justify-between">
        <InvoiceStatePill state={row.state} label={row.label} test={row.test} />
        {onSelection && <RowTick row={row} ticked={ticked} onSelection={onSelection} />}
      </div>
      <button
        type="button"
        onClick={() => onOpen(row)}
        className="grid grid-cols-1 rounded-sm text-left enabled:after:absolute enabled:after:inset-0"
      >
        <span className="truncate font-semibold">{row.customer}</span>
        <span className="truncate text-muted text-note tabular-nums">
          {row.type} · {row.number}
        </span>
        <span className="figures mt-1.5 flex items-baseline justify-between gap-2">
          <span className="text-muted text-note">{formatDate(row.date)}</span>
          <span className="font-semibold text-card">{formatAmount(row.amount, row.currency)}</span>
        </span>
      </button>
    </li>
  )
})

export const InvoiceCards = memo(({ rows, selection, onSelection, onOpen }: RowsProps) => (
  <ul aria-label="Comprobantes" className="isolate grid @min-[481px]:grid-cols-2 grid-cols-1 gap-2.5 p-3">
    {rows.map((row) => (
      <InvoiceCard key={row.key} row={row} ticked={selection.has(row.key)} onSelection={onSelection} onOpen={onOpen} />
    ))}
  </ul>
))
