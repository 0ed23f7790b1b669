/*
 * Shows the bank movements in one card: direction chips, a search box, a count and rows that grow
 * as pages load. The search goes through the page's shared filters, whereas the direction only
 * narrows the rows already loaded. The narrowed rows reach the table or the list through a
 * deferred copy, and the footer counts as loading until that copy has caught up.
 */
import { useDeferredValue, useMemo } from 'react'
import { joinWithDots } from '#base/text.ts'
import { useElementWidth } from '#base/useElementSize.ts'
import { Card } from '#core/ui/Card.tsx'
import { SearchBox } from '#kit/fields/SearchBox.tsx'
import { InfiniteScrollFooter } from '#kit/lists/InfiniteScrollFooter.tsx'
import { EmptyState } from '#kit/loading/ScreenState.tsx'
import { formatNumber } from '#locale/formatNumbers.ts'
import { FilterChips } from '../../shared/page/FilterChips.tsx'
import { formatMovementCount, formatPeriod } from '../bankLabels.ts'
import { ReportState } from '../page/ReportState.tsx'
import type { Banks } from '../page/useBanksPage.ts'
import { MovementsList } from './MovementsList.tsx'
import { MovementsTable } from './MovementsTable.tsx'
import { type Direction, filterByDirection } from './movementRules.ts'

const MIN_TABLE_WIDTH = 800

const DIRECTIONS: Array<{ value: Direction; label: string }> = [
  { value: 'all', label: 'Todos' },
  { value: 'in', label: 'Ingresos (+)' },
  { value: 'out', label: 'Egresos (-)' },
]

export function MovementsTab({ banks }: { banks: Banks }) {
  const { report, list, filters, direction } = banks
  // Measure the card, not the window: in a conversation or beside the assistant, it is narrow even in a wide window.
  const [card, width] = useElementWidth()
  // A width of 0 also picks the list here, but the rows and the footer are rendered only once the
  // width is above 0. This keeps the list from appearing briefly before the table in a wide card.
  // At exactly 800, the table is used.
  const Rows = width < MIN_TABLE_WIDTH ? MovementsList : MovementsTable
  // The memo keeps the same array while its inputs are unchanged. Without it, filtering would
  // build a new array on each render, and the reference comparison with the deferred rows below
  // would keep reporting a difference.
  const visibleRows = useMemo(() => filterByDirection(list.rows, direction), [list.rows, direction])
  // Render a new page with low priority, so that scrolling stays smooth, and load the next page only afterwards.
  const deferredRows = useDeferredValue(visibleRows)
  const loading = list.footer.loading || deferredRows !== visibleRows

  // For all directions, the count is the report's total. For one direction, it covers only the
  // loaded rows: 50 loaded rows with 12 credits read "12 en esta vista", and the number can rise
  // with the next page.
  return (
    <Card ref={card} className="overflow-clip">
      <div className="flex flex-wrap items-center gap-x-3 gap-y-2 px-4.5 py-3">
        <FilterChips label="Tipo de movimiento" chips={DIRECTIONS} value={direction} onChange={banks.setDirection} />
        {banks.live && (
          <SearchBox
            label="Buscar movimientos"
            placeholder="Buscar descripción o referencia…"
            clearLabel="Limpiar búsqueda"
            value={filters.typed}
            onChange={filters.search}
            className="@lg:max-w-80 grow basis-56 print:hidden"
          />
        )}
        <p role="status" className="@4xl:ml-auto text-muted text-note tabular-nums">
          {report &&
            joinWithDots(
              direction === 'all'
                ? formatMovementCount(report.cantidad)
                : `${formatNumber(visibleRows.length)} en esta vista`,
              formatPeriod(report.periodo),
            )}
        </p>
      </div>
      <ReportState banks={banks} bare>
        {() => (
          <>
            {!visibleRows.length && <EmptyState>No hay movimientos para estos filtros.</EmptyState>}
            {visibleRows.length > 0 && width > 0 && <Rows movements={deferredRows} onOpen={banks.select} />}
            {width > 0 && <InfiniteScrollFooter {...list.footer} loading={loading} noun="movimientos" />}
          </>
        )}
      </ReportState>
    </Card>
  )
}
