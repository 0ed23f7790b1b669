/*
 * Loads the records behind a clicked point and shows them as a table, with an optional notice
 * above and an optional second table of operations below. The query passes through `ScreenState`,
 * which covers loading and failure, before the tables get the data. The error boundary inside it
 * catches errors thrown while the tables are drawn.
 */
import { useQuery } from '@tanstack/react-query'
import { apiClient } from '#core/api/apiClient.ts'
import type { SectionFilters, WidgetRecord } from '#core/api/boardRecords.ts'
import type { WidgetDetail, WidgetPoint } from '#core/api/widgetRecords.ts'
import { DetailSection } from '#kit/dialogs/DetailDrawer.tsx'
import { ErrorBoundary } from '#kit/loading/ErrorBoundary.tsx'
import { lazyComponent } from '#kit/loading/lazyComponent.tsx'
import { ScreenState } from '#kit/loading/ScreenState.tsx'
import { TableSkeleton } from '#kit/loading/TableSkeleton.tsx'
import { widgetTexts } from '#locale/texts/widgets.ts'
import { useTexts } from '#locale/translate.ts'
import { cleanPayload } from '../card/cleanPayload.ts'

/**
 * Loaded on demand, so the table code is fetched only when it is needed. The same skeleton covers
 * this wait and that for the data.
 */
const TableWidget = lazyComponent(() => import('../tables/TableWidget.tsx'), 'TableWidget')
const loading = <TableSkeleton rows={5} cols={4} compact />

/** `w` is the widget, `p` the point that the user has clicked in it. */
export type PickedPoint = { w: WidgetRecord; p: WidgetPoint; filtros: SectionFilters }

/** The records that a point of a chart summarizes. */
export function PointRecords({ w: widget, p: point, filtros }: PickedPoint) {
  const t = useTexts(widgetTexts)
  // A point without `ref` becomes null, in the key as well as in the request, and stands for the
  // whole widget.
  const ref = point.ref ?? null
  // The key contains everything the request depends on. Leaving out the filters would show cached
  // records of another selection.
  const detail = useQuery({
    queryKey: ['detalle', widget.id, ref, JSON.stringify(filtros)],
    // Runs before the result is cached, so readers of the cache get the processed payload.
    queryFn: async (): Promise<WidgetDetail> => cleanPayload(await apiClient.widgetDetail(widget.id, ref, filtros)),
  })
  return (
    <ScreenState query={detail} loading={loading} className="[&>p]:text-bad">
      {({ aviso, operaciones, ...records }) => (
        <ErrorBoundary resetKey={detail.data} loading={loading}>
          <div className="@container space-y-5">
            {aviso && <p className="wrap-anywhere rounded-control bg-soft px-3 py-2 text-compact">{aviso}</p>}
            <div>
              <TableWidget d={records} source={widget.fuente} />
            </div>
            {operaciones && (
              <DetailSection title={t('w.payment_details')}>
                <TableWidget d={operaciones} source={widget.fuente} />
              </DetailSection>
            )}
          </div>
        </ErrorBoundary>
      )}
    </ScreenState>
  )
}
