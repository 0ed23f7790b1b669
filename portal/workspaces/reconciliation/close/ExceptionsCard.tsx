import { useElementWidth } from '#base/useElementSize.ts'
import type { ReconciliationException } from '#core/api/periodCloseRecords.ts'
import { ActionButton } from '#core/ui/Button.tsx'
import { Panel } from '#core/ui/Card.tsx'
import { EmptyState } from '#kit/loading/ScreenState.tsx'
import { DataTable } from '#kit/table/DataTable.tsx'
import { FilterChips } from '../../shared/page/FilterChips.tsx'
import { useReconciliationTexts } from '../useReconciliationTexts.ts'
import { rootCauseLabels } from './closeLabels.ts'
import { exceptionColumns } from './exceptionColumns.tsx'
import { exceptionKey } from './periodRules.ts'
import type { PeriodCloseProps } from './usePeriodCloseActions.ts'

/** The table's width in pixels from which its six columns fit. */
const ALL_COLUMNS_PX = 940

/** An empty text means no filter. */
export const NO_FILTERS = { bucket: '', causa: '' }

type Props = PeriodCloseProps & {
  filters: typeof NO_FILTERS
  onFilters: (filters: typeof NO_FILTERS) => void
  onAdjust: (item: ReconciliationException) => void
}

export function ExceptionsCard({ data, actions, filters, onFilters, onAdjust }: Props) {
  const t = useReconciliationTexts()
  const causes = rootCauseLabels(t)
  const [toolbar, width] = useElementWidth()
  const rows = data.items.filter(
    ({ bucket, causa }) =>
      (!filters.bucket || bucket === filters.bucket) && (!filters.causa || causa === filters.causa),
  )
  const disabled = data.certificacion?.estado === 'certificado' || !actions.mayEdit
  const { columns, narrowColumns } = exceptionColumns({ t, actions, disabled, onAdjust })
  return (
    <Panel className="min-w-0 overflow-clip">
      <div ref={toolbar} className="flex items-center justify-between gap-2 px-3 pt-3 pb-1">
        <FilterChips
          label={t.pair('Causa raíz', 'Root cause')}
          chips={[
            { value: '', label: t.pair('Todas ({n})', 'All ({n})', { n: data.items.length }) },
            ...data.porCausa.map(({ causa, cantidad }) => ({
              value: causa,
              label: `${causes[causa] ?? causa} · ${cantidad}`,
            })),
          ]}
          value={filters.causa}
          onChange={(causa) => onFilters({ ...filters, causa: causa === filters.causa ? '' : causa })}
        />
        {(filters.bucket || filters.causa) && (
          <ActionButton type="button" variant="ghost" size="sm" onClick={() => onFilters(NO_FILTERS)}>
            {t.pair('Limpiar filtros', 'Clear filters')}
          </ActionButton>
        )}
      </div>
      {rows.length ? (
        <DataTable
          label={t.pair('Excepciones', 'Exceptions')}
          rows={rows}
          rowKey={exceptionKey}
          columns={width < ALL_COLUMNS_PX ? narrowColumns : columns}
          sticky
          maxHeight="70dvh"
        />
      ) : (
        <EmptyState>
          {t.pair('No hay excepciones abiertas para este filtro.', 'No open exceptions match this filter.')}
        </EmptyState>
      )}
    </Panel>
  )
}
