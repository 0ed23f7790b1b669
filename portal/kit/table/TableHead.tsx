/*
 * Renders a table's header row, with a button in each sortable column and the bare header in the
 * others. The sorting is not kept here: it comes in through `sort`, and a click passes the result
 * of `nextSortState` to `onSort`. The arrows therefore change only once the parent passes the new
 * state back.
 */
import { ChevronDownIcon, ChevronUpDownIcon, ChevronUpIcon } from '#locale/brivokUiIcons.ts'
import { viewTexts } from '#locale/texts/views.ts'
import { useTexts } from '#locale/translate.ts'
import { type Columns, cellAttributes } from './columns.ts'
import { nextSortState, type SortState } from './sortRows.ts'

const ORDERS = {
  asc: { name: 'ascending', Mark: ChevronUpIcon },
  desc: { name: 'descending', Mark: ChevronDownIcon },
  none: { name: 'none', Mark: ChevronUpDownIcon },
} as const

type Props<Row> = { columns: Columns<Row>; sort: SortState; onSort: (next: SortState) => void }

export function TableHead<Row>({ columns, sort, onSort }: Props<Row>) {
  const t = useTexts(viewTexts)
  return (
    <thead>
      <tr>
        {columns.map((column) => {
          // While `sort` is null, `sort?.key` is undefined and equals no key, so all columns get
          // 'none'.
          const { name, Mark } = ORDERS[sort?.key === column.key ? sort.dir : 'none']
          // If neither is set, this is undefined and React leaves out `aria-sort`, instead of
          // announcing 'none' for a column that cannot be sorted.
          const sortable = column.sort ?? column.firstSort
          return (
            <th key={column.key} scope="col" aria-sort={sortable && name} {...cellAttributes(column)}>
              {sortable ? (
                <button
                  type="button"
                  title={t('dt.sort')}
                  onClick={() => onSort(nextSortState(sort, column.key, column.firstSort))}
                  className="touch-target table-sort"
                >
                  <span className="contents">{column.header}</span>
                  <Mark className="size-3.5" />
                </button>
              ) : (
                column.header
              )}
            </th>
          )
        })}
      </tr>
    </thead>
  )
}
