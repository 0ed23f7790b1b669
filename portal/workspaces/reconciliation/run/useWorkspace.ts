import { useRef, useState } from 'react'
import { apiClient } from '#core/api/apiClient.ts'
import type { ReconciliationRun, ReconciliationType, RunDecision } from '#core/api/bankAccountingRecords.ts'
import { useAction } from '#kit/actions/useAction.ts'
import type { FeeContractActions } from '../fees/useFeeContractActions.ts'
import { DECISION_KEYS, type MovementsView } from '../queries.ts'
import { useSelectedMovements } from '../selection/useSelectedMovements.ts'
import { useReconciliationTexts } from '../useReconciliationTexts.ts'
import { useMovementExports } from './useMovementExports.ts'
import { useMovementPages } from './useMovementPages.ts'
import { useRunDetails } from './useRunDetails.ts'
import { useRunDialog } from './useRunDialog.ts'

export type WorkspaceTab = MovementsView | 'guiada' | 'cierre'

export type WorkspaceOptions = {
  data: ReconciliationRun
  tipo: ReconciliationType
  initialVista?: string
  contracts: FeeContractActions
}

const TABLES: MovementsView[] = ['banco', 'contabilidad', 'pendientes']

/**
 * Returns the table to fetch for a tab. Tabs without a table fetch `banco`, because its response also contains the
 * number of pending movements.
 */
const movementsViewForTab = (tab: WorkspaceTab) => TABLES.find((view) => view === tab) ?? 'banco'

/** Keeps the state of a run's screen and returns its actions. */
export function useWorkspace({ data, tipo, initialVista, contracts }: WorkspaceOptions) {
  const t = useReconciliationTexts()
  const runDetails = useRunDetails(data, tipo)
  const { run } = runDetails

  const [tab, setTab] = useState<WorkspaceTab>(TABLES.find((view) => view === initialVista) ?? 'guiada')
  const pages = useMovementPages(run, movementsViewForTab(tab))
  const selection = useSelectedMovements(pages.runInfo)
  const fileInput = useRef<HTMLInputElement>(null)
  const decision = useAction()
  /** Runs everything except decisions: exporting, fetching a group and passing files to the chat. */
  const otherAction = useAction()
  const dialog = useRunDialog(run, initialVista, decision, otherAction)
  const exports = useMovementExports(run, pages, tab === pages.view, otherAction)

  function showTab(next: WorkspaceTab) {
    decision.dismiss()
    setTab(next)
    pages.showView(movementsViewForTab(next))
  }

  /** Sends a decision. If `check` rejects, sends nothing. */
  function submitDecision(requested: RunDecision, check?: () => Promise<void>) {
    async function send() {
      await check?.()
      await apiClient.decideBankAccounting({ corrida: run.corrida, ...requested })
      // Clear the selection before the new revision arrives. Otherwise the selection would be reported as outdated.
      selection.change([])
      dialog.showGroups()
    }
    otherAction.dismiss()
    const notice = t.pair('Guardamos los cambios en la conciliación.', 'Reconciliation changes saved.')
    return decision.run(send, { notice, refresh: DECISION_KEYS })
  }

  return {
    ...runDetails,
    tab,
    showTab,
    pages,
    selection,
    dialog,
    exports,
    contracts,
    otherAction,
    decision,
    submitDecision,
    /** Whether decisions are currently impossible. */
    locked: data.puede_conciliar === false || pages.isReadOnly || decision.busy,
    chooser: fileInput,
    importFiles: () => fileInput.current?.click(),
  }
}

export type Workspace = ReturnType<typeof useWorkspace>
export type RunWorkspaceProps = { workspace: Workspace }
