import { memo, useLayoutEffect, useRef } from 'react'
import { isFocusLost } from '#base/lostFocus.ts'
import { ChevronDownIcon, ChevronRightIcon } from '#locale/brivokUiIcons.ts'
import { formatNumber, MISSING } from '#locale/formatNumbers.ts'
import type { DataTableGroup, GroupLine } from './buildTableLines.ts'
import { clickableRowProps } from './clickableRowProps.ts'
import { type Columns, cellAttributes, type DataTableColumn } from './columns.ts'

const MIN_TRUNCATED_WIDTH = 120

type CellProps<Row> = { column: DataTableColumn<Row>; row: Row; index: number; share?: number }

function Cell<Row>({ column, row, index, share = 0 }: CellProps<Row>) {
  const content = column.render(row, index)
  const { truncate } = column
  const cellContent = truncate ? (
    <div
      title={typeof content === 'string' ? content : undefined}
      className="table-cut"
      style={{ minWidth: Math.min(truncate, MIN_TRUNCATED_WIDTH), maxWidth: truncate }}
    >
      <div className="cut-line">{content}</div>
    </div>
  ) : (
    content
  )
  return (
    <td {...cellAttributes(column)} data-controls={column.controls || undefined}>
      {share > 0 ? (
        <>
          <span
            aria-hidden="true"
            className="table-bar"
            style={{ width: `calc(${Math.max(2, share * 100)}% - 0.75rem)` }}
          />
          <span>{cellContent}</span>
        </>
      ) : (
        cellContent
      )}
    </td>
  )
}

/** `ariaRowIndex` tells screen readers the number of the row. They cannot count rows that are not rendered. */
type LineProps<Row> = { columns: Columns<Row>; ariaRowIndex: number; isLast: boolean }

type RowProps<Row> = LineProps<Row> & {
  row: Row
  index: number
  shares?: Array<((row: Row) => number) | undefined>
  className?: string
  onClick?: (row: Row) => void
  hasButton?: boolean
  /**
   * The element with the row's details. It is shown below the row, across all columns. Undefined while the details are
   * closed.
   */
  detail?: HTMLElement
}

function DetailRow({ columns, detail }: { columns: number; detail: HTMLElement }) {
  const cell = useRef<HTMLTableCellElement>(null)
  useLayoutEffect(() => {
    cell.current?.append(detail)
    return () => {
      const focused = detail.querySelector<HTMLElement>(':focus')
      // If the row has moved, its details are soon in the page again. Then return the focus to them. If the row was
      // closed, this has no effect.
      if (focused) queueMicrotask(() => isFocusLost() && focused.focus({ preventScroll: true }))
    }
  }, [detail])
  return (
    <tr className="table-detail">
      <td ref={cell} colSpan={columns} />
    </tr>
  )
}

function RecordRowContent<Row>(props: RowProps<Row>) {
  const { columns, ariaRowIndex, isLast, row, index, shares, className, onClick, hasButton, detail } = props
  const clickable = onClick && { ...clickableRowProps(() => onClick(row)), ...(hasButton && { tabIndex: -1 }) }
  return (
    <>
      <tr
        aria-rowindex={ariaRowIndex}
        data-last={isLast || undefined}
        data-open={detail ? '' : undefined}
        className={className}
        {...clickable}
      >
        {columns.map((column, columnIndex) => (
          <Cell key={column.key} column={column} row={row} index={index} share={shares?.[columnIndex]?.(row)} />
        ))}
      </tr>
      {detail && <DetailRow columns={columns.length} detail={detail} />}
    </>
  )
}

/**
 * Re-renders only if its props change. Always pass the same `columns` and `onClick`. Otherwise opening one row would
 * re-render all rows.
 */
export const RecordRow = memo(RecordRowContent) as typeof RecordRowContent

type GroupProps<Row> = LineProps<Row> & { line: GroupLine<Row>; group?: DataTableGroup<Row>; onToggle: () => void }

export function GroupRow<Row>({ columns, ariaRowIndex, isLast, line, group, onToggle }: GroupProps<Row>) {
  const { key, rows, open } = line
  const subtotals = group?.subtotal?.(rows)
  const Mark = open ? ChevronDownIcon : ChevronRightIcon
  return (
    <tr aria-rowindex={ariaRowIndex} data-last={isLast || undefined} className="table-group">
      {columns.map((column, index) => (
        <td key={column.key} {...cellAttributes(column)}>
          {index ? (
            subtotals?.[column.key]
          ) : (
            <button
              type="button"
              aria-expanded={open}
              onClick={onToggle}
              className="touch-target flex items-center gap-1.5 rounded-sm text-left"
            >
              <Mark className="size-3.5 text-muted" />
              {group?.label?.(key, rows) ?? String(key || MISSING)}
              <span className="figures font-medium text-caption text-muted">{formatNumber(rows.length)}</span>
            </button>
          )}
        </td>
      ))}
    </tr>
  )
}
