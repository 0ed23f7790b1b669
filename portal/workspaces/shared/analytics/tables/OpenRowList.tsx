import {
  type ComponentProps,
  createContext,
  memo,
  type ReactNode,
  use,
  useCallback,
  useDeferredValue,
  useLayoutEffect,
  useMemo,
  useRef,
} from 'react'
import { useElementWidth } from '#base/useElementSize.ts'
import { IconButton } from '#core/ui/Button.tsx'
import { InfiniteScrollFooter } from '#kit/lists/InfiniteScrollFooter.tsx'
import { ErrorBoundary } from '#kit/loading/ErrorBoundary.tsx'
import { EmptyState } from '#kit/loading/ScreenState.tsx'
import type { DataTableColumn } from '#kit/table/columns.ts'
import { DataTable } from '#kit/table/DataTable.tsx'
import { ChevronRightIcon } from '#locale/brivokUiIcons.ts'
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
  /** Where the detail has a name of its own: the head of the buttons' column, and a button's whole label. */
  toggleLabels?: { head: string; labelOf: (name: string) => string }
  /** The server sorts, or the caller. */
  sort: Sort
  onSort: (sort: Sort) => void
  /** The key of the open row. */
  open: string | undefined
  onOpen: (key: string | undefined) => void
  detail: (row: Row) => ReactNode
  /** The detail stands there with the press, for a list that leads the keyboard into it. */
  detailAtOnce?: boolean
  empty: string
  /** The source's `footer`, for a list that grows by pages. */
  footer?: ComponentProps<typeof InfiniteScrollFooter>
  noun?: string
}

const OpenRowKey = createContext<string | undefined>(undefined)

/**
 * Its click is the row's, so a finger needs no more room, which would let the table be pushed sideways. One arrow that
 * turns: another in its place would have the whole table laid out anew.
 */
const Toggle = memo(function Toggle({ label, open }: { label: string; open: boolean }) {
  return (
    <IconButton
      label={label}
      aria-expanded={open}
      className="-mx-2 size-7 align-middle after:hidden [&_svg]:size-4 print:hidden"
    >
      <ChevronRightIcon className={open ? 'rotate-90' : 'rotate-0'} />
    </IconButton>
  )
})

/** It finds out by itself whether it is open, so that the columns stay the same while rows open and close. */
const RowToggle = ({ label, rowKey }: { label: string; rowKey: string }) => (
  <Toggle label={label} open={use(OpenRowKey) === rowKey} />
)

/** A workspace's records, of which one may be open and show its `detail` under it. */
export function OpenRowList<Row>(props: Props<Row>) {
  const { label, columns, rows, rowKey, nameOf, sort, onSort, open, detail, footer } = props
  const t = useTexts(analyticsTexts)
  const labels = props.toggleLabels ?? { head: t('an.detail'), labelOf: (name: string) => t('an.detail_of', { name }) }
  const [container, measuredWidth] = useElementWidth()
  const width = measuredWidth || Number.MAX_VALUE
  const isVisible = columns.map(({ shownFrom = 0, shownBelow = Infinity }) => shownFrom <= width && width < shownBelow)

  // Callers write their functions in place, and neither a key in the search box nor a click must draw all rows again.
  const visibleColumns = useMemo(
    () =>
      columns
        .filter((_, index) => isVisible[index])
        .concat({
          key: 'detail',
          header: <span className="sr-only">{labels.head}</span>,
          align: 'right',
          render: (row) => <RowToggle label={labels.labelOf(nameOf(row))} rowKey={rowKey(row)} />,
        }),
    [columns, isVisible.join(), t],
  )
  const latest = useRef(props)
  useLayoutEffect(() => {
    latest.current = props
  })
  const toggle = useCallback((row: Row) => {
    const key = latest.current.rowKey(row)
    latest.current.onOpen(key === latest.current.open ? undefined : key)
  }, [])

  // The pressed arrow turns at once, and does not wait for the record that it opens.
  const deferredOpen = useDeferredValue(open)
  const detailKey = props.detailAtOnce ? open : deferredOpen

  if (!rows.length) return <EmptyState>{props.empty}</EmptyState>
  const renderDetail = (row: Row) => <ErrorBoundary>{detail(row)}</ErrorBoundary>
  return (
    <div ref={container}>
      <OpenRowKey value={open}>
        <DataTable
          label={label}
          columns={visibleColumns}
          rows={rows}
          rowKey={rowKey}
          sortState={sort}
          onSort={(next) => next && onSort(next)}
          onRowClick={toggle}
          rowsHaveButton
          opened={detailKey === undefined ? undefined : { key: detailKey, detail: renderDetail }}
          className={`table-rows-apart ${TABLE_EDGES}`}
        />
      </OpenRowKey>
      {footer && <InfiniteScrollFooter {...footer} noun={props.noun} />}
    </div>
  )
}
