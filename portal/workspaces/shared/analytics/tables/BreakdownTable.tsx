import { type ReactNode, useMemo, useState } from 'react'
import { createSearchMatcher } from '#base/text.ts'
import { useElementWidth } from '#base/useElementSize.ts'
import type { NamedGroup } from '#core/api/analyticRecords.ts'
import { EmptyState } from '#kit/loading/ScreenState.tsx'
import type { DataTableColumn } from '#kit/table/columns.ts'
import { DataTable } from '#kit/table/DataTable.tsx'
import { ChevronRightIcon } from '#locale/brivokUiIcons.ts'
import { analyticsTexts } from '#locale/texts/analytics.ts'
import { useTexts } from '#locale/translate.ts'
import { FilterTag, TABLE_EDGES } from './cells.tsx'
import { type Fold, mergeFoldedColumns } from './mergeFoldedColumns.tsx'
import { moveMainColumnFirst } from './moveMainColumnFirst.ts'
import { type MissingFigureOrder, type Sort, sortByValue } from './sorting.ts'

const TIGHT =
  '@lg:[&_:is(td,th)]:px-1.25 @lg:[&_table]:text-caption [&_th_button]:[text-align:inherit] [&_th]:whitespace-normal'

/**
 * A column of a `BreakdownTable`. `total` returns the content of the footer, and `when` returns whether to show the
 * column. Both receive the visible rows. With `sort`, the first click on the header sorts descending, unless
 * `firstSort` is set.
 */
export type BreakdownColumn<Row> = Omit<DataTableColumn<Row>, 'footer'> & {
  total?: (rows: readonly Row[]) => ReactNode
  when?: (rows: readonly Row[]) => boolean
  /** Marks the most important figure. If the table must scroll sideways, this column is next to the name. */
  main?: boolean
  /** Shows the figure as text inside another column if the table is narrower than `fitsFrom`. */
  fold?: Fold<Row>
}

type Props<Row> = {
  label: string
  /** The first column names the group. The others are aligned right by default. */
  columns: ReadonlyArray<BreakdownColumn<Row>>
  rows: readonly Row[]
  /** The text to find in `nombre` and `clave`, ignoring case and accents. */
  search?: string
  /**
   * How the rows are sorted. With `onSort`, the caller keeps the sort order; without it, this is only the initial one.
   * If `sort` is undefined, the rows keep the server's order.
   */
  sort?: Sort
  onSort?: (sort: Sort) => void
  missing?: MissingFigureOrder
  /** Makes the rows clickable, to show the operations of a group. */
  onPick?: (row: Row) => void
  /** A tooltip that explains the click. The rows then show a chevron instead of the wider "filter" tag. */
  pickHint?: string
  /**
   * For tables with many columns: if the table is narrower than this (in pixels), columns with a `fold` are merged into
   * others, the cells get less padding, and the `main` columns come first.
   */
  fitsFrom?: number
  empty?: string
}

/**
 * Shows totals by store, card, platform or plan. All rows are already loaded, so they are filtered, sorted and added up
 * in the browser.
 */
export function BreakdownTable<Row extends NamedGroup>(props: Props<Row>) {
  const { label, rows, search = '', missing = 'lowest', onPick, pickHint, fitsFrom } = props
  const t = useTexts(analyticsTexts)
  const [ownSort, setOwnSort] = useState(props.sort)
  const [container, width] = useElementWidth()
  const sort = props.onSort ? props.sort : ownSort
  const sortValue = props.columns.find(({ key }) => key === sort?.key)?.sort

  const visibleRows = useMemo(() => {
    const matches = createSearchMatcher(search)
    const matching = rows.filter(({ nombre, clave }) => matches(nombre, clave))
    return sort && sortValue ? sortByValue(matching, sortValue, sort.dir, missing) : matching
  }, [rows, search, sort, sortValue, missing])
  if (!visibleRows.length) return <EmptyState>{props.empty ?? t('an.no_results')}</EmptyState>

  const availableColumns = props.columns.filter(({ when }) => when?.(visibleRows) ?? true)
  const isTight = width > 0 && width < (fitsFrom ?? 0)
  const columns = moveMainColumnFirst(
    isTight ? mergeFoldedColumns(availableColumns) : availableColumns,
    width,
    ({ main }) => main,
    fitsFrom,
  ).map(
    ({ render, total, ...column }, columnIndex): DataTableColumn<Row> => ({
      align: columnIndex ? 'right' : 'left',
      firstSort: column.sort && 'desc',
      ...column,
      footer: total && <span className="whitespace-nowrap">{total(visibleRows)}</span>,
      render: (row, index) =>
        columnIndex ? (
          render(row, index)
        ) : (
          <div title={pickHint} className="flex @max-lg:max-w-46 max-w-80 items-center justify-between gap-2">
            {render(row, index)}
            {onPick &&
              (pickHint || isTight ? (
                <ChevronRightIcon className="size-3.5 shrink-0 text-muted print:hidden" />
              ) : (
                <FilterTag />
              ))}
          </div>
        ),
    }),
  )

  return (
    <div ref={container}>
      <DataTable
        label={label}
        stickyFirst
        columns={columns}
        rows={visibleRows}
        rowKey={({ clave }) => clave}
        sortState={sort}
        onSort={(next) => next && (props.onSort ?? setOwnSort)(next)}
        onRowClick={onPick}
        className={isTight ? `${TABLE_EDGES} ${TIGHT}` : TABLE_EDGES}
      />
    </div>
  )
}
