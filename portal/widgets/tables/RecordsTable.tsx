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
import { columnTotal, groupingBy, recordCell } from './recordCells.tsx'
import { canGroupBy, isNumeric, moveAmountSecond, rowSearch } from './recordRules.ts'
import { useHiddenColumns } from './useHiddenColumns.ts'
import { usePaidMarks } from './usePaidMarks.tsx'

const PAGE = 50
const NARROW = 480

/** The box scrolls instead of the table, so that the paging footer comes after the last row. */
const TABLE_IN_BOX =
  'overflow-visible bg-none! [&_tfoot]:sticky [&_tfoot]:bottom-0 [&_tfoot]:z-2 [&_tfoot]:whitespace-nowrap [&_tfoot]:bg-surface'

const valueIn = (key: string) => (row: TableRow) => row[key] as string | number | null

type Props = {
  columns: TableColumn[]
  rows: TableRow[]
  totals?: TablePayload['totales']
  /** Whether there are more rows than the server sent. */
  isCut: boolean
  source?: WidgetSource
  storageId?: string
}

export function RecordsTable({ columns, rows, totals, isCut, source, storageId }: Props) {
  const t = useTexts(widgetTexts)
  const box = useRef<HTMLDivElement>(null)
  useLayoutEffect(() => shadeScrollEdges(box.current), [])
  const choice = useHiddenColumns(columns, storageId)
  const [card, width] = useElementWidth()
  const isNarrow = width > 0 && width < NARROW
  const visible = useMemo(
    () => (isNarrow ? moveAmountSecond(choice.visible) : choice.visible),
    [isNarrow, choice.visible],
  )
  const marks = usePaidMarks()
  const [view, setView] = useState({ search: '', groupBy: '', compact: false, sort: null as SortState, shown: PAGE })

  function change(changes: Partial<TableChoices & { sort: SortState }>) {
    if ('compact' in changes) return setView({ ...view, ...changes })
    setView({ ...view, ...changes, shown: PAGE })
    // Grouping changes the column widths. Without this, subtotals could be half hidden below the fixed column.
    box.current?.scrollTo({ top: 0, ...('groupBy' in changes && { left: 0 }) })
  }

  // Sort before searching, so that a key press does not sort again.
  const search = useMemo(() => {
    const sortable = visible.map(({ clave }) => ({ key: clave, sort: valueIn(clave) }))
    return rowSearch([...sortRows(rows, sortable, view.sort)], columns, t, source)
  }, [rows, columns, visible, view.sort, t, source])
  const query = toSearchText(view.search)
  const found = useMemo(() => search(query), [search, query])

  const groupable = useMemo(() => visible.filter((column) => canGroupBy(rows, column)), [visible, rows])
  const grouped = groupable.find(({ clave }) => clave === view.groupBy)
  const group = useMemo(() => grouped && groupingBy(grouped, visible, source), [grouped, visible, source])
  const shownRows = group ? found : found.slice(0, view.shown)

  function footerOf(column: TableColumn, index: number) {
    if (!totals) return undefined
    if (!index) return t(query ? 'w.total_unfiltered' : 'w.total')
    return column.clave in totals ? columnTotal(totals[column.clave], column, rows, source) : undefined
  }
  const drawn = visible.map(
    (column, index): DataTableColumn<TableRow> => ({
      key: column.clave,
      header: column.titulo,
      align: isNumeric(column) ? 'right' : 'left',
      truncate: column.tipo === 'texto' ? 220 : undefined,
      sort: valueIn(column.clave),
      render: (row) => recordCell(row, column, source),
      footer: footerOf(column, index),
    }),
  )

  return (
    <div ref={card}>
      <StickyMessage>
        <ActionLine error={marks.error} className="mb-2" />
      </StickyMessage>
      <RecordsToolbar
        {...view}
        groupBy={grouped?.clave ?? ''}
        change={change}
        columns={choice}
        groupable={groupable}
        offersCompact={rows.length > 10}
      />
      <div ref={box} className="relative -mx-3 max-h-[var(--records-height,28rem)] overflow-auto print:max-h-none">
        <DataTable
          columns={rows.some(({ _ref }) => _ref) ? [...drawn, marks.column] : drawn}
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
        {!group && found.length > PAGE && (
          <div className="sticky left-0">
            <InfiniteScrollFooter
              key={`${query} ${view.sort?.key} ${view.sort?.dir}`}
              loaded={shownRows.length}
              total={found.length}
              hasMore={shownRows.length < found.length}
              onLoadMore={() => setView((now) => ({ ...now, shown: now.shown + PAGE }))}
            />
          </div>
        )}
      </div>
      {group && (isCut || query) && <WidgetNote>{t('w.group_partial')}</WidgetNote>}
    </div>
  )
}
