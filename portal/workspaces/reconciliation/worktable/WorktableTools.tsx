/*
 * Shows the search box, a status text, the column chooser and, if there is something to clear, a
 * button that clears it. It keeps no state of its own: searching and clearing pass a new
 * `WorktableState` to `onStateChange`, while changes to the columns go through `layout`.
 */
import { memo } from 'react'
import type { WorktableState } from '#core/api/bankAccountingRecords.ts'
import { ActionButton } from '#core/ui/Button.tsx'
import { SearchBox } from '#kit/fields/SearchBox.tsx'
import { useReconciliationTexts } from '../useReconciliationTexts.ts'
import { ColumnChooser } from './ColumnChooser.tsx'
import type { LayoutActions, WorktablePrefs } from './worktablePrefs.ts'
import { countWorktableFilters, emptyWorktableState } from './worktableState.ts'

type Props = {
  state: WorktableState
  /**
   * Receives the complete next state, not a partial change to merge.
   */
  onStateChange: (state: WorktableState) => void
  status: string
  prefs: WorktablePrefs
  layout: LayoutActions
}

export const WorktableTools = memo(function WorktableTools({ state, onStateChange, status, prefs, layout }: Props) {
  const t = useReconciliationTexts()
  // Counts filtered columns, not the search text or the sort. With two filtered columns the button
  // ends in "(2)", and with only a sort it appears without a number.
  const filters = countWorktableFilters(state)
  return (
    <div className="flex flex-wrap items-center gap-2 print:hidden">
      <SearchBox
        label={t.pair('Buscar movimientos en todos los registros', 'Search all transactions')}
        placeholder={t.pair('Buscar descripción, comprobante o importe…', 'Search description, document or amount…')}
        value={state.buscar}
        onChange={(buscar) => onStateChange({ ...state, buscar })}
        className="@xl:w-88"
      />
      <p role="status" className="figures mr-auto px-1 text-muted text-note">
        {status}
      </p>
      <ColumnChooser prefs={prefs} layout={layout} />
      {(filters > 0 || state.buscar || state.orden) && (
        <ActionButton
          type="button"
          variant="secondary"
          onClick={() => onStateChange({ ...emptyWorktableState(), valores: {} })}
        >
          {`${t.pair('Limpiar filtros', 'Clear filters')}${filters ? ` (${filters})` : ''}`}
        </ActionButton>
      )}
    </div>
  )
})
