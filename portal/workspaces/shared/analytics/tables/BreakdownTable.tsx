import { type ReactNode, useMemo, useState } from 'react'
import { matcherFor } from '#base/text.ts'
import { useElementWidth } from '#base/useElementSize.ts'
import type { NamedGroup } from '#core/api/analyticRecords.ts'
import { EmptyState } from '#kit/loading/ScreenState.tsx'
import type { DataTableColumn } from '#kit/table/columns.ts'
import { DataTable } from '#kit/table/DataTable.tsx'
import { ChevronRightIcon } from '#locale/brivokUiIcons.ts'
import { analyticsTexts } from '#locale/texts/analytics.ts'
import { useTexts } from '#locale/translate.ts'
import { FilterTag, TABLE_EDGES } from './cells.tsx'
import { type Fold, foldColumns } from './foldColumns.tsx'
import { moveMainColumnFirst } from './moveMainColumnFirst.ts'
import { type Missing, type Sort, sortedBy } from './sorting.ts'

const TIGHT =
  '@lg:[&_:is(td,th)]:px-1.25 @lg:[&_table]:text-caption [&_th_button]:[text-align:inherit] [&_th]:whitespace-normal'

/** One with `sort` starts descending, unless `firstSort` says otherwise. `total` and `when` get the rows in sight. */
export type BreakdownColumn<Row> = Omit<DataTableColumn<Row>, 'footer'> & {
  total?: (rows: readonly Row[]) => ReactNode
  when?: (rows: readonly Row[]) => boolean
  /** The figure that matters most: where the table must scroll sideways, it stands next to the name. */
  main?: boolean
  /** Below the table's `fitsFrom` it gives up its column. */
  fold?: Fold<Row>
}

type Props<Row> = {
  label: string
  /** The first names the group; the others stand at the right, unless they say otherwise. */
  columns: ReadonlyArray<BreakdownColumn<Row>>
  rows: readonly Row[]
  /** Looked for in `nombre` and `clave`, whatever its case and accents. */
  search?: string
  /** The sort at the start; with `onSort`, the present one. Without it the rows keep the server's order. */
  sort?: Sort
  onSort?: (sort: Sort) => void
  missing?: Missing
  /** Makes the rows lead to their operations. */
  onPick?: (row: Row) => void
  /** Says so on hover, beside a chevron, where the table has no room for the tag. */
  pickHint?: string
  /** For many columns: below so many pixels they fold and move closer together, and the `main` ones come first. */
  fitsFrom?: number
  empty?: string
}

/** Totals by store, card, platform or plan, all at hand: it searches, sorts and sums by itself. */
export function BreakdownTable<Row extends NamedGroup>(props: Props<Row>) {
  const { label, rows, search = '', missing = 'lowest', onPick, pickHint, fitsFrom } = props
  const t = useTexts(analyticsTexts)
  const [ownSort, setOwnSort] = useState(props.sort)
  const [container, width] = useElementWidth()
  const sort = props.onSort ? props.sort : ownSort
  const sortValue = props.columns.find(({ key }) => key === sort?.key)?.sort

  const visibleRows = useMemo(() => {
    const matches = matcherFor(search)
    const matching = rows.filter(({ nombre, clave }) => matches(nombre, clave))
    return sort && sortValue ? sortedBy(matching, sortValue, sort.dir, missing) : matching
  }, [rows, search, sort, sortValue, missing])
  if (!visibleRows.length) return <EmptyState>{props.empty ?? t('an.no_results')}</EmptyState>

  const availableColumns = props.columns.filter(({ when }) => when?.(visibleRows) ?? true)
  const isTight = width > 0 && width < (fitsFrom ?? 0)
  const columns = moveMainColumnFirst(
    isTight ? foldColumns(availableColumns) : availableColumns,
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
