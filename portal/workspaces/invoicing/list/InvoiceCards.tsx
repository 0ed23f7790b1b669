/*
 * Renders the invoice list as cards in one or two columns, split into blocks of twelve. In a long
 * list, a block far from the visible area is replaced by an empty space of about the same height,
 * which keeps the page small without moving the scroll position much. Because cards can be missing
 * from the page, each one states its position and the size of the whole list to screen readers.
 * The selection belongs to the parent and comes in as a set of row keys.
 */
import { memo, useState } from 'react'
import { classNames } from '#core/ui/classNames.ts'
import { useNearViewport } from '#kit/lists/useNearViewport.ts'
import { useIsLongList } from '#kit/table/useTableVirtualization.ts'
import { formatDate } from '#locale/formatDates.ts'
import { formatAmount } from '../invoice/amounts.ts'
import { InvoiceStatePill } from '../parts/InvoiceStatePill.tsx'
import type { InvoiceListRow } from './listRows.ts'
import { RowCheckbox, type RowsProps } from './rowControls.tsx'

/**
 * Twelve can be divided by one and by two columns, so a full block has no hole in its last line. A
 * new value should stay a multiple of every possible number of columns.
 */
const CARDS_PER_BLOCK = 12
/** The estimated height of a card, including the gap below it. */
const ESTIMATED_CARD_PX = 130

/**
 * A card gets `ticked` instead of the whole selection. With `memo`, ticking one row then
 * re-renders just the card whose value changed, provided that the row and the handlers stay the
 * same objects.
 */
type CardProps = Pick<RowsProps, 'onSelection' | 'onOpen'> & {
  row: InvoiceListRow
  /**
   * Counts from 1 across all blocks, not within one block.
   */
  position: number
  total: number
  ticked: boolean
}

/**
 * The `after` layer of the button stretches over the whole card, so that a click beside the text
 * opens the invoice too.
 */
const InvoiceCard = memo(({ row, position, total, ticked, onSelection, onOpen }: CardProps) => {
  return (
    // biome-ignore lint/a11y/useSemanticElements: an `li` needs a `ul`, see the list below
    <div
      role="listitem"
      aria-posinset={position}
      aria-setsize={total}
      className={classNames(
        'relative grid grid-cols-1 gap-2 rounded-control border p-3',
        ticked && 'border-accent/40 bg-accent-soft/45',
      )}
    >
      <div className="flex h-5.5 items-center justify-between">
        <InvoiceStatePill state={row.state} label={row.label} test={row.test} />
        {onSelection && <RowCheckbox row={row} ticked={ticked} onSelection={onSelection} />}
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
    </div>
  )
})

type BlockProps = RowsProps & { start: number; alwaysRendered: boolean }

/**
 * A block of cards. Far from the visible area it renders only an empty space, unless one of its cards has the focus.
 */
function CardBlock({ rows, start, alwaysRendered, selection, ...handlers }: BlockProps) {
  const { box, near, height } = useNearViewport<HTMLDivElement>(alwaysRendered)
  // In React, focus and blur events bubble, so the block notices when a button or checkbox inside
  // it has the focus. Removing that card from the page would lose the focus.
  const [focused, setFocused] = useState(false)
  const blockRows = rows.slice(start, start + CARDS_PER_BLOCK)
  // Otherwise the block needs a height. Until one was measured it is estimated: 12 cards of 130px
  // in two columns give 12 * 130 / 2 = 780px.
  const isRendered = near || focused
  return (
    <div
      ref={box}
      role="none"
      onFocus={() => setFocused(true)}
      onBlur={() => setFocused(false)}
      style={
        isRendered
          ? undefined
          : { height: height || `calc(${blockRows.length * ESTIMATED_CARD_PX}px / var(--columns))` }
      }
      className="grid grid-cols-[repeat(var(--columns),minmax(0,1fr))] gap-2.5"
    >
      {isRendered &&
        blockRows.map((row, offset) => (
          <InvoiceCard
            key={row.key}
            row={row}
            position={start + offset + 1}
            total={rows.length}
            ticked={selection.has(row.key)}
            {...handlers}
          />
        ))}
    </div>
  )
}

export const InvoiceCards = memo((props: RowsProps) => {
  const { length } = props.rows
  const isLong = useIsLongList(length)
  // 30 rows give three blocks that start at 0, 12 and 24, the last with 6 cards. The start is also
  // the key, so blocks stay mounted when more rows are loaded at the end.
  const starts = Array.from({ length: Math.ceil(length / CARDS_PER_BLOCK) }, (_, index) => index * CARDS_PER_BLOCK)
  return (
    // biome-ignore lint/a11y/useSemanticElements: a `ul` may only contain `li`, not these blocks
    <div
      role="list"
      aria-label="Comprobantes"
      className="isolate grid grid-cols-1 gap-2.5 p-3 [--columns:1] @min-[481px]:[--columns:2]"
    >
      {starts.map((start) => (
        <CardBlock key={start} {...props} start={start} alwaysRendered={!isLong || start === 0} />
      ))}
    </div>
  )
})
