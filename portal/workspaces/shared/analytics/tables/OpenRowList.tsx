import { type ComponentProps, memo, type ReactNode } from 'react'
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

/** A workspace's records, of which one may be open and show its `detail` under it. */
export function OpenRowList<Row>(props: Props<Row>) {
  const { rows, rowKey, open, onOpen, footer } = props
  const t = useTexts(analyticsTexts)
  const [box, measured] = useElementWidth()
  if (!rows.length) return <EmptyState>{props.empty}</EmptyState>

  const width = measured || Number.MAX_VALUE
  const columns = props.columns
    .filter(({ shownFrom = 0, shownBelow = Number.POSITIVE_INFINITY }) => shownFrom <= width && width < shownBelow)
    .map(
      (column): DataTableColumn<Row> => ({
        ...column,
        render: (row, index) => <KeptCell render={column.render} row={row} index={index} />,
      }),
    )
  columns.push({
    key: 'detail',
    header: <span className="sr-only">{t('an.detail')}</span>,
    align: 'right',
    render: (row) => <Toggle name={props.nameOf(row)} open={rowKey(row) === open} />,
  })
  const detail = (row: Row) => <ErrorBoundary>{props.detail(row)}</ErrorBoundary>

  return (
    <div ref={box}>
      <DataTable
        label={props.label}
        columns={columns}
        rows={rows}
        rowKey={rowKey}
        sortState={props.sort}
        onSort={(next) => next && props.onSort(next)}
        onRowClick={(row) => onOpen(rowKey(row) === open ? undefined : rowKey(row))}
        rowsHaveButton
        opened={open === undefined ? undefined : { key: open, detail }}
        className={TABLE_EDGES}
      />
      {footer && <InfiniteScrollFooter {...footer} noun={props.noun} />}
    </div>
  )
}
