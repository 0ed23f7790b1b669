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
import { TableSkeleton } from '#kit/loading/TableSkeleton.tsx'
import type { DataTableColumn } from '#kit/table/columns.ts'
import { DataTable } from '#kit/table/DataTable.tsx'
import { ChevronRightIcon } from '#locale/brivokUiIcons.ts'
import { analyticsTexts } from '#locale/texts/analytics.ts'
import { useTexts } from '#locale/translate.ts'
import { TABLE_EDGES } from './cells.tsx'
import type { Sort } from './sorting.ts'

/**
 * A column of an `ExpandableRowList`. With `firstSort`, the user can sort by it, and its `key` must be the server's
 * name for this sort order.
 */
export type ListColumn<Row> = DataTableColumn<Row> & {
  /**
   * The column is shown if the list is at least `shownFrom` and less than `shownBelow` pixels wide. `shownBelow` is for a
   * column that replaces several others in a narrow list. Show all other hidden values in `detail`.
   */
  shownFrom?: number
  shownBelow?: number
}

type Props<Row> = {
  label: string
  /** Memoize these with `useMemo`. Otherwise every key press or click re-renders all cells. */
  columns: ReadonlyArray<ListColumn<Row>>
  rows: readonly Row[]
  rowKey: (row: Row) => string
  /** Returns the record's name for the label of the row's button, such as a coupon number. */
  nameOf: (row: Row) => string
  /**
   * Replaces the default texts: the header of the button column, and the label of a row's button ("Ver detalle de …").
   */
  toggleLabels?: { head: string; labelOf: (name: string) => string }
  /** The current sort order. This list does not sort the rows itself: the server or the caller does. */
  sort: Sort
  onSort: (sort: Sort) => void
  /** The key of the open row. */
  open: string | undefined
  onOpen: (key: string | undefined) => void
  detail: (row: Row) => ReactNode
  empty: string
  /** Pass `source.footer` if the list is paged. */
  footer?: ComponentProps<typeof InfiniteScrollFooter>
  noun?: string
}

const OpenRowKey = createContext<string | undefined>(undefined)

/**
 * The button that opens and closes a row. It has no larger touch target, which would make the table scroll sideways: a
 * click anywhere on the row has the same effect. The arrow is rotated, because replacing the icon would make the
 * browser lay out the whole table again.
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

/**
 * Reads from a context whether its row is open. If the columns contained this state, opening a row would re-render all
 * rows.
 */
const RowToggle = ({ label, rowKey }: { label: string; rowKey: string }) => (
  <Toggle label={label} open={use(OpenRowKey) === rowKey} />
)

/** Lists a workspace's records. One row at a time can be open and shows its `detail` below. */
export function ExpandableRowList<Row>(props: Props<Row>) {
  const { label, columns, rows, rowKey, nameOf, sort, onSort, open, detail, footer } = props
  const t = useTexts(analyticsTexts)
  const labels = props.toggleLabels ?? { head: t('an.detail'), labelOf: (name: string) => t('an.detail_of', { name }) }
  const [container, measuredWidth] = useElementWidth()
  const width = measuredWidth || Number.MAX_VALUE
  const isVisible = columns.map(({ shownFrom = 0, shownBelow = Infinity }) => shownFrom <= width && width < shownBelow)

  // Do not list the callers' functions as dependencies, because they change with every render. Each key press in the
  // search box and each click would then re-render all rows.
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

  // Turn the clicked arrow at once, and render the details of the record afterwards.
  const detailKey = useDeferredValue(open)

  if (!rows.length) return footer?.loading ? <TableSkeleton /> : <EmptyState>{props.empty}</EmptyState>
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
