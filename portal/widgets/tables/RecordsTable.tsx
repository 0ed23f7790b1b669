import { useLayoutEffect, useMemo, useRef, useState } from 'react'
import { toSearchText } from '#base/text.ts'
import { useElementWidth } from '#base/useElementSize.ts'
import type { TableColumn, TablePayload, TableRow, WidgetSource } from '#core/api/widgetRecords.ts'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { StickyMessage } from '#kit/actions/StickyMessage.tsx'
import { InfiniteScrollFooter } from '#kit/lists/InfiniteScrollFooter.tsx'
import { shadeScrollEdges } from '#kit/lists/shadeScrollEdges.ts'
import type { DataTableColumn } from '#kit/table/columns.ts'
import { DataTable } from '#kit/table/DataTable.tsx'
import { type SortState, sortRows } from '#kit/table/sortRows.ts'
import { widgetTexts } from '#locale/texts/widgets.ts'
import { useTexts } from '#locale/translate.ts'
import { WidgetNote } from '../notices.tsx'
import { RecordsToolbar, type TableChoices } from './RecordsToolbar.tsx'
import { createGrouping, formatColumnTotal, renderRecordCell } from './recordCells.tsx'
import { canGroupBy, createRowSearch, isNumericTableColumn, moveAmountToSecondColumn } from './recordRules.ts'
import { useHiddenColumns } from './useHiddenColumns.ts'
import { useMarkAsPaidColumn } from './useMarkAsPaidColumn.tsx'

const PAGE_ROWS = 50
const MAX_NARROW_WIDTH = 480

/**
 * Classes for the table inside the scrolling box. The box scrolls instead of the table, so that `InfiniteScrollFooter`
 * can follow the last row.
 */
const TABLE_IN_BOX =
  'overflow-visible bg-none! [&_tfoot]:sticky [&_tfoot]:bottom-0 [&_tfoot]:z-2 [&_tfoot]:whitespace-nowrap [&_tfoot]:bg-surface'

const createValueGetter = (key: string) => (row: TableRow) => row[key] as string | number | null

type Props = {
  columns: TableColumn[]
  rows: TableRow[]
  totals?: TablePayload['totales']
  /** Whether more rows exist than the server has sent. */
  hasUnsentRows: boolean
  source?: WidgetSource
  storageId?: string
}

export function RecordsTable({ columns, rows, totals, hasUnsentRows, source, storageId }: Props) {
  const t = useTexts(widgetTexts)
  const box = useRef<HTMLDivElement>(null)
  useLayoutEffect(() => shadeScrollEdges(box.current), [])
  const columnChoice = useHiddenColumns(columns, storageId)
  const [card, width] = useElementWidth()
  const isNarrow = width > 0 && width < MAX_NARROW_WIDTH
  const visible = useMemo(
    () => (isNarrow ? moveAmountToSecondColumn(columnChoice.visible) : columnChoice.visible),
    [isNarrow, columnChoice.visible],
  )
  const paidMarks = useMarkAsPaidColumn()
  const [view, setView] = useState({
    search: '',
    groupBy: '',
    compact: false,
    sort: null as SortState,
    shown: PAGE_ROWS,
  })

  function change(changes: Partial<TableChoices & { sort: SortState }>) {
    if ('compact' in changes) return setView({ ...view, ...changes })
    setView({ ...view, ...changes, shown: PAGE_ROWS })
    // A new grouping also changes the width of the columns. So scroll to the left too. Otherwise the fixed first column
    // could cover half of a subtotal.
    box.current?.scrollTo({ top: 0, ...('groupBy' in changes && { left: 0 }) })
  }

  // Sort the rows before searching them, so that they are not sorted again for each typed letter.
  const search = useMemo(() => {
    const sortable = visible.map(({ clave }) => ({ key: clave, sort: createValueGetter(clave) }))
    return createRowSearch([...sortRows(rows, sortable, view.sort)], columns, t, source)
  }, [rows, columns, visible, view.sort, t, source])
  const query = toSearchText(view.search)
  const found = useMemo(() => search(query), [search, query])

  const groupable = useMemo(() => visible.filter((column) => canGroupBy(rows, column)), [visible, rows])
  const grouped = groupable.find(({ clave }) => clave === view.groupBy)
  const group = useMemo(() => grouped && createGrouping(grouped, visible, source), [grouped, visible, source])
  const shownRows = group ? found : found.slice(0, view.shown)

  function renderFooter(column: TableColumn, index: number) {
    if (!totals) return undefined
    if (!index) return t(query ? 'w.total_unfiltered' : 'w.total')
    return column.clave in totals ? formatColumnTotal(totals[column.clave], column, rows, source) : undefined
  }
  const tableColumns = visible.map(
    (column, index): DataTableColumn<TableRow> => ({
      key: column.clave,
      header: column.titulo,
      align: isNumericTableColumn(column) ? 'right' : 'left',
      truncate: column.tipo === 'texto' ? 220 : undefined,
      sort: createValueGetter(column.clave),
      render: (row) => renderRecordCell(row, column, source),
      footer: renderFooter(column, index),
    }),
  )

  return (
    <div ref={card}>
      <StickyMessage>
        <ActionLine error={paidMarks.error} className="mb-2" />
      </StickyMessage>
      <RecordsToolbar
        {...view}
        groupBy={grouped?.clave ?? ''}
        change={change}
        columns={columnChoice}
        groupable={groupable}
        offersCompact={rows.length > 10}
      />
      <div ref={box} className="relative -mx-3 max-h-[var(--records-height,28rem)] overflow-auto print:max-h-none">
        <DataTable
          columns={rows.some(({ _ref }) => _ref) ? [...tableColumns, paidMarks.column] : tableColumns}
          rows={shownRows}
          rowKey={({ _ref }, index) => (_ref ? JSON.stringify(_ref) : index)}
          sticky
          stickyFirst={visible.length > 4}
          density={view.compact ? 'compacta' : 'comoda'}
          group={group}
          sortState={view.sort}
          onSort={(sort) => change({ sort })}
          empty={t('w.no_match')}
          className={TABLE_IN_BOX}
        />
        {!group && (
          <div className="sticky left-0">
            <InfiniteScrollFooter
              key={`${query} ${view.sort?.key} ${view.sort?.dir}`}
              loaded={shownRows.length}
              total={found.length}
              hasMore={shownRows.length < found.length}
              onLoadMore={() => setView((now) => ({ ...now, shown: now.shown + PAGE_ROWS }))}
            />
          </div>
        )}
      </div>
      {group && (hasUnsentRows || query) && <WidgetNote>{t('w.group_partial')}</WidgetNote>}
    </div>
  )
}
