import { useEffect, useState } from 'react'
import type { ChecksWorkspaceData } from '#core/api/checkRecords.ts'
import { SearchBox } from '#kit/fields/SearchBox.tsx'
import { useDebouncedSearch } from '#workspaces/shared/analytics/data/useControls.ts'
import { FilterChips } from '#workspaces/shared/page/FilterChips.tsx'
import { areOnlyActiveChecksCounted, type ControlProps, controlsForCheckStatus } from '../checkControls.ts'
import { useCheckTexts } from '../checkLabels.ts'

const SEARCH_DELAY_MS = 220

const STATUSES = [
  ['todos', 'chk.todos', 'total_n'],
  ['activos', 'chk.activos', 'activos_n'],
  ['por_vencer', 'chk.vencen_7d', 'vencen_7d_n'],
  ['pendientes', 'chk.pendientes', 'pendientes_n'],
  ['pagados', 'chk.pagados', 'pagados_n'],
  ['rechazados', 'chk.rejected_or_expired', 'rechazados_n'],
] as const

/**
 * A search box that passes on the typed text only when the user pauses, so that a key press re-renders nothing but this
 * box.
 */
function CheckSearch({ change }: Pick<ControlProps, 'change'>) {
  const t = useCheckTexts()
  const [typed, setTyped] = useState('')
  const search = useDebouncedSearch(typed, SEARCH_DELAY_MS)
  useEffect(() => change({ search }), [change, search])
  return (
    <SearchBox
      label={t('chk.search')}
      placeholder={t('chk.search_hint')}
      value={typed}
      onChange={setTyped}
      className="ml-auto @xl:w-80 w-full"
    />
  )
}

/** Shows the filters of the list. `data` is undefined after an error; the chips then have no counts. */
export function CheckFilters({ data, controls, change }: ControlProps & { data?: ChecksWorkspaceData }) {
  const t = useCheckTexts()
  const { view, status, reported, type, direction } = controls
  const summary = data?.resumen
  // Show the counts by direction only if they include paid checks, as the list does.
  const directionCounts = summary && !areOnlyActiveChecksCounted(summary) ? summary : undefined
  const statuses = STATUSES.map(([value, text, count]) => ({ value, label: t(text), count: summary?.[count] }))

  // In other views, hide the filters instead of removing them, so that the search box keeps its text.
  return (
    <div hidden={view !== 'cheques'} className="flex flex-wrap items-center gap-2">
      <div className="min-w-0 basis-full">
        <FilterChips<string>
          label={t('chk.status')}
          chips={statuses}
          value={reported === undefined ? status : undefined}
          onChange={(chosen) => change(controlsForCheckStatus(chosen))}
        />
      </div>
      <FilterChips
        label={t('chk.type')}
        chips={[
          { value: 'todos', label: t('chk.all_types') },
          { value: 'CPD', label: 'CPD' },
          { value: 'CC', label: 'CC' },
        ]}
        value={type}
        onChange={(chosen) => change({ type: chosen })}
      />
      {Boolean(summary?.recibidos_n || summary?.emitidos_n || direction !== 'todos') && (
        <div className="min-w-0 @xl:border-l @xl:pl-2">
          <FilterChips
            label={t('chk.direction')}
            chips={[
              { value: 'todos', label: t('chk.both_ways') },
              { value: 'recibidos', label: t('chk.recibidos'), count: directionCounts?.recibidos_n },
              { value: 'emitidos', label: t('chk.emitidos'), count: directionCounts?.emitidos_n },
            ]}
            value={direction}
            onChange={(chosen) => change({ direction: chosen })}
          />
        </div>
      )}
      <CheckSearch change={change} />
    </div>
  )
}
