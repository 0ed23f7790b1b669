import { type ComponentProps, memo, type ReactNode, useLayoutEffect, useMemo, useRef } from 'react'
import { useElementWidth } from '#base/useElementSize.ts'
import { IconButton } from '#core/ui/Button.tsx'
import { InfiniteScrollFooter } from '#kit/lists/InfiniteScrollFooter.tsx'
import { ErrorBoundary } from '#kit/loading/ErrorBoundary.tsx'
import { EmptyState } from '#kit/loading/ScreenState.tsx'
import type { DataTableColumn } from '#kit/table/columns.ts'
import { DataTable } from '#kit/table/DataTable.tsx'
import { ChevronDownIcon, ChevronRightIcon } from '#locale/brivokUiIcons.ts'
import { analyticsTexts } from '#locale/texts/analytics.ts'
import { useTexts } from '#locale/translate.ts'
import { TABLE_EDGES } from './cells.tsx'
import type { Sort } from './sorting.ts'

/** One with `firstSort` is sortable, and its `key` is the server's word for that order. */
export type ListColumn<Row> = DataTableColumn<Row> & {
  /** In pixels of the list: a narrow one leaves some columns to the detail, and gathers others in one. */
  shownFrom?: number
  shownBelow?: number
}

type Props<Row> = {
  label: string
  /** Keep them in a `useMemo`: a cell is then drawn once, and not again with every key or click. */
  columns: ReadonlyArray<ListColumn<Row>>
  rows: readonly Row[]
  rowKey: (row: Row) => string
  /** What the row's button calls it: a coupon, a number. */
  nameOf: (row: Row) => string
  /** The server sorts. */
  sort: Sort
  onSort: (sort: Sort) => void
  /** The key of the open row. */
  open: string | undefined
  onOpen: (key: string | undefined) => void
  detail: (row: Row) => ReactNode
  empty: string
  /** The source's `footer`, for a list that grows by pages. */
  footer?: ComponentProps<typeof InfiniteScrollFooter>
  noun?: string
}

type CellProps<Row> = { render: DataTableColumn<Row>['render']; row: Row; index: number }
const KeptCell = memo(({ render, row, index }: CellProps<unknown>) => render(row, index)) as <Row>(
  props: CellProps<Row>,
) => ReactNode

/** Its click is the row's. */
const Toggle = memo(function Toggle({ name, open }: { name: string; open: boolean }) {
  const t = useTexts(analyticsTexts)
  return (
    <IconButton
      label={t('an.detail_of', { name })}
      aria-expanded={open}
      className="-mx-2 size-7 align-middle [&_svg]:size-4 print:hidden"
    >
      {open ? <ChevronDownIcon /> : <ChevronRightIcon />}
    </IconButton>
  )
})

/** The chosen columns that fit, and the button of each row. */
function tableColumns<Row>({ columns, rowKey, nameOf, open }: Props<Row>, width: number, detailWord: string) {
  const fitting = columns
    .filter(({ shownFrom = 0, shownBelow = Number.POSITIVE_INFINITY }) => shownFrom <= width && width < shownBelow)
    .map(
      (column): DataTableColumn<Row> => ({
        ...column,
        render: (row, index) => <KeptCell render={column.render} row={row} index={index} />,
      }),
    )
  return fitting.concat({
    key: 'detail',
    header: <span className="sr-only">{detailWord}</span>,
    align: 'right',
    render: (row) => <Toggle name={nameOf(row)} open={rowKey(row) === open} />,
  })
}

/** A workspace's records, of which one may be open and show its `detail` under it. */
export function OpenRowList<Row>(props: Props<Row>) {
  const { label, columns, rows, rowKey, sort, open, footer } = props
  const t = useTexts(analyticsTexts)
  const [box, width] = useElementWidth()
  const latest = useRef(props)
  useLayoutEffect(() => {
    latest.current = props
  })

  // Callers write their functions in place, and a key in the search box must not draw the rows again.
  const detail = open === undefined ? undefined : props.detail
  const table = useMemo(
    () => (
      <DataTable
        label={label}
        columns={tableColumns(props, width || Number.MAX_VALUE, t('an.detail'))}
        rows={rows}
        rowKey={rowKey}
        sortState={sort}
        onSort={(next) => next && latest.current.onSort(next)}
        onRowClick={(row) => latest.current.onOpen(rowKey(row) === open ? undefined : rowKey(row))}
        rowsHaveButton
        opened={detail && { key: open ?? '', detail: (row) => <ErrorBoundary>{detail(row)}</ErrorBoundary> }}
        className={TABLE_EDGES}
      />
    ),
    [label, columns, rows, sort, open, detail, width, t],
  )

  if (!rows.length) return <EmptyState>{props.empty}</EmptyState>
  return (
    <div ref={box}>
      {table}
      {footer && <InfiniteScrollFooter {...footer} noun={props.noun} />}
    </div>
  )
}
