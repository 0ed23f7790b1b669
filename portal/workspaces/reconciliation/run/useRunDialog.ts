import { useState } from 'react'
import type { ReconciliationGroup } from '#core/api/bankAccountingRecords.ts'
import type { useAction } from '#kit/actions/useAction.ts'
import { fetchGroups, type RunRef } from '../queries.ts'
import { useReconciliationTexts } from '../useReconciliationTexts.ts'

export type DialogMode =
  | { mode: 'manual' | 'conciliaciones' | 'historial' | 'reglas' | 'proceso' }
  /** The group as it was when the user opened it. Decisions send its revision. */
  | { mode: 'detalle'; group: ReconciliationGroup }

export type GroupFilters = { buscar: string; pagina: number; solo_diferencias: boolean }

export const ALL_GROUPS: GroupFilters = { buscar: '', pagina: 1, solo_diferencias: false }

const DIALOG_FOR_VISTA = new Map<unknown, DialogMode>([
  ['cruces', { mode: 'conciliaciones' }],
  ['reglas', { mode: 'reglas' }],
])

type Action = ReturnType<typeof useAction>

/** Controls the dialog of the workspace, and keeps the filters of its list of groups. */
export function useRunDialog(run: RunRef, initialVista: unknown, decision: Action, otherAction: Action) {
  const t = useReconciliationTexts()
  const [shown, show] = useState(DIALOG_FOR_VISTA.get(initialVista))
  const [groupFilters, setGroupFilters] = useState(ALL_GROUPS)

  function open(next: DialogMode, filters = groupFilters) {
    decision.dismiss()
    otherAction.dismiss()
    setGroupFilters(filters)
    show(next)
  }

  const openGroupById = (grupo: string) =>
    otherAction.run(async () => {
      decision.dismiss()
      const [group] = (await fetchGroups(run, { grupo })).grupos
      if (!group) {
        throw new Error(
          t.pair('La conciliación cambió. Actualizá la vista.', 'The reconciliation changed. Refresh the view.'),
        )
      }
      show((now) => now ?? { mode: 'detalle', group })
    })

  return {
    shown,
    open,
    openAllGroups: () => open({ mode: 'conciliaciones' }, { ...groupFilters, buscar: '', pagina: 1 }),
    openGroupById,
    /** Shows the list of groups after a decision, and keeps the message about its result. */
    showGroups: () => show({ mode: 'conciliaciones' }),
    groupFilters,
    setGroupFilters,
    close() {
      const isSending = decision.busy && !decision.notice && !decision.error
      if (isSending) return
      // Remove a success message, which the user has read in the dialog. An error stays visible on the page.
      if (decision.notice) decision.dismiss()
      show(undefined)
    },
  }
}
