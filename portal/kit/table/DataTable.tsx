import { type Key, type ReactNode, type UIEvent, useMemo, useState } from 'react'
import { createPortal } from 'react-dom'
import { classNames } from '#core/ui/classNames.ts'
import { viewTexts } from '#locale/texts/views.ts'
import { useTexts } from '#locale/translate.ts'
import { shadeScrollEdges } from '../lists/shadeScrollEdges.ts'
import { EmptyState } from '../loading/ScreenState.tsx'
import { buildTableLines, type DataTableGroup, type GroupKey, type TableLine } from './buildTableLines.ts'
import { type Columns, cellAttributes, createBarScales } from './columns.ts'
import { type SortState, sortRows } from './sortRows.ts'
import { TableBody } from './TableBody.tsx'
import { TableHead } from './TableHead.tsx'
import { GroupRow, RecordRow } from './TableRows.tsx'
import { useTableVirtualization } from './useTableVirtualization.ts'
import './DataTable.css'

type Props<Row> = {
  columns: Columns<Row>
  rows: readonly Row[]
  rowKey: (row: Row, index: number) => Key
  empty?: ReactNode
  sticky?: boolean
  stickyFirst?: boolean
  maxHeight?: number | string
  className?: string
  density?: 'compacta' | 'comoda' | 'amplia'
  group?: DataTableGroup<Row>
  sortState?: SortState
  /**
   * Called when the user clicks on a header to sort. The caller must then sort `rows` and pass the new `sortState`.
   * Without `onSort`, the table sorts the rows itself.
   */
  onSort?: (next: SortState) => void
  rowClassName?: (row: Row, index: number) => string | undefined
  onRowClick?: (row: Row) => void
  /**
   * Set this if each row contains a button that does the same as a click on the row. The Tab key then stops only at the
   * button.
   */
  rowsHaveButton?: boolean
  /** The row whose details are shown. `key` is its `rowKey`. */
  opened?: { key: Key; detail: (row: Row) => ReactNode }
  label?: string
  /** If the table has more lines than this, only those near the viewport are rendered. */
  longFrom?: number
  /** Called whenever the user scrolls near the end of the table. Only for a table that scrolls in a box of its own. */
  onEndReached?: () => void
  endReachedThreshold?: number
  loadingMore?: boolean
  loadingLabel?: string
}

export function DataTable<Row>(props: Props<Row>) {
  const { columns, rows, group, onSort, opened, label, density = 'comoda', endReachedThreshold = 160 } = props
  const t = useTexts(viewTexts)
  const [ownSort, setOwnSort] = useState<SortState>(null)
  const [toggled, setToggled] = useState<ReadonlySet<GroupKey>>(new Set())
  const applied = onSort ? null : ownSort
  const sorted = useMemo(() => sortRows(rows, columns, applied), [rows, columns, applied])
  const lines = useMemo(() => buildTableLines(sorted, group, toggled), [sorted, group, toggled])
  const shares = useMemo(() => createBarScales(columns, rows), [columns, rows])
  const layout = `${density} ${columns.map(({ key }) => key)}`
  const { table, isLong, lineHeight } = useTableVirtualization(lines.length, layout, props.longFrom)
  const hasFooter = columns.some(({ footer }) => footer !== undefined)
  const openIndex = opened
    ? lines.findIndex((line) => line.kind === 'row' && props.rowKey(line.row, line.index) === opened.key)
    : -1
  const openLine = lines[openIndex]
  // Contains the details of the open row. After a refetch, React may remount the row at another position. This element
  // is then moved there, so that typed text is kept.
  const [detail] = useState(() => document.createElement('div'))

  function renderLine(line: TableLine<Row>, lineIndex: number, usedKeys: Set<string>) {
    const shared = {
      columns,
      ariaRowIndex: lineIndex + 2,
      isLast: lineIndex === lines.length - 1 && !props.loadingMore,
    }
    if (line.kind === 'group') {
      const toggle = () => setToggled(toggled.symmetricDifference(new Set([line.key])))
      return (
        <GroupRow
          key={`group ${typeof line.key} ${line.key}`}
          {...shared}
          line={line}
          group={group}
          onToggle={toggle}
        />
      )
    }
    const { row, index } = line
    // Several records may have the same key. Give each row a unique key, because React would otherwise leave old rows
    // in the table after a refetch.
    const key = String(props.rowKey(row, index))
    const isDuplicate = usedKeys.has(key)
    usedKeys.add(key)
    return (
      <RecordRow
        key={isDuplicate ? `${key} ${lineIndex}` : key}
        {...shared}
        row={row}
        index={index}
        shares={shares}
        className={props.rowClassName?.(row, index)}
        onClick={props.onRowClick}
        hasButton={props.rowsHaveButton}
        detail={lineIndex === openIndex ? detail : undefined}
      />
    )
  }

  function reportEnd({ currentTarget: box }: UIEvent) {
    if (box.scrollHeight - box.scrollTop - box.clientHeight <= endReachedThreshold) props.onEndReached?.()
  }

  return (
    <div
      ref={shadeScrollEdges}
      {...(label && { role: 'region', 'aria-label': label, tabIndex: 0 })}
      onScroll={props.onEndReached && reportEnd}
      style={{ maxHeight: props.maxHeight }}
      className={classNames(
        'relative isolate overflow-auto -outline-offset-2',
        isLong && 'table-rows-apart',
        props.className,
      )}
    >
      <table
        ref={table}
        aria-rowcount={1 + lines.length + Number(hasFooter)}
        data-density={density}
        className={classNames('data-table', props.sticky && 'sticky-head', props.stickyFirst && 'sticky-first')}
      >
        {label && <caption className="sr-only">{label}</caption>}
        <TableHead
          columns={columns}
          sort={onSort ? (props.sortState ?? null) : ownSort}
          onSort={onSort ?? setOwnSort}
        />
        <TableBody
          end={lines.length}
          isLong={isLong}
          lineHeight={lineHeight}
          keepRendered={openIndex}
          renderLines={(start, end) => {
            const usedKeys = new Set<string>()
            return lines.slice(start, end).map((line, offset) => renderLine(line, start + offset, usedKeys))
          }}
        />
        {props.loadingMore && (
          <tbody>
            <tr>
              <td colSpan={columns.length} data-align="center" className="text-muted">
                <span role="status" className="sticky inset-x-3 inline-block">
                  {props.loadingLabel ?? t('kit.loading_more')}
                </span>
              </td>
            </tr>
          </tbody>
        )}
        {hasFooter && (
          <tfoot>
            <tr aria-rowindex={lines.length + 2}>
              {columns.map((column) => (
                <td key={column.key} {...cellAttributes(column)}>
                  {column.footer}
                </td>
              ))}
            </tr>
          </tfoot>
        )}
      </table>
      {opened && openLine?.kind === 'row' && createPortal(opened.detail(openLine.row), detail, opened.key)}
      {!rows.length && props.empty && <EmptyState className="sticky left-0">{props.empty}</EmptyState>}
    </div>
  )
}
