import type { ReconciliationException } from '#core/api/periodCloseRecords.ts'
import { ActionButton } from '#core/ui/Button.tsx'
import { Panel } from '#core/ui/Card.tsx'
import { EmptyState } from '#kit/loading/ScreenState.tsx'
import { FilterChips } from '../../shared/page/FilterChips.tsx'
import { RecordTable } from '../../shared/page/RecordTable.tsx'
import { useReconciliationTexts } from '../useReconciliationTexts.ts'
import { rootCauseLabels } from './closeLabels.ts'
import { exceptionColumns } from './exceptionColumns.tsx'
import { exceptionKey } from './periodRules.ts'
import type { Closing } from './useCloseActions.ts'

/** An empty text means no filter. */
export const NO_FILTERS = { bucket: '', causa: '' }

type Props = Closing & {
  filters: typeof NO_FILTERS
  onFilters: (filters: typeof NO_FILTERS) => void
  onAdjust: (item: ReconciliationException) => void
}

export function ExceptionsCard({ data, actions, filters, onFilters, onAdjust }: Props) {
  const t = useReconciliationTexts()
  const causes = rootCauseLabels(t)
  const rows = data.items
    .filter(
      ({ bucket, causa }) =>
        (!filters.bucket || bucket === filters.bucket) && (!filters.causa || causa === filters.causa),
    )
    .map((item) => ({ ...item, id: exceptionKey(item) }))
  const disabled = data.certificacion?.estado === 'certificado' || !actions.mayEdit
  return (
    <Panel className="min-w-0 overflow-clip">
      <div className="flex items-center justify-between gap-2 px-3 pt-3 pb-1">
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
        <RecordTable
          label={t.pair('Excepciones', 'Exceptions')}
          rows={rows}
          {...exceptionColumns({ t, actions, disabled, onAdjust })}
          narrowUnder={1360}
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
