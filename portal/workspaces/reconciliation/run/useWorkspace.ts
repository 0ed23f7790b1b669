import { useRef, useState } from 'react'
import { apiClient } from '#core/api/apiClient.ts'
import type {
  ReconciliationGroup,
  ReconciliationRun,
  ReconciliationType,
  RunDecision,
} from '#core/api/bankAccountingRecords.ts'
import { useAction } from '#kit/actions/useAction.ts'
import type { Contracts } from '../fees/useContracts.ts'
import { DECISION_KEYS, type MovementsView } from '../queries.ts'
import { useSelection } from '../selection/useSelection.ts'
import { useReconciliationTexts } from '../useReconciliationTexts.ts'
import { useSavedWork, useSaveWork } from './savedWork.ts'
import { useExports } from './useExports.ts'
import { useMovementPages } from './useMovementPages.ts'
import { useRunDialog } from './useRunDialog.ts'
import { useRunFacts } from './useRunFacts.ts'

export type WorkspaceTab = MovementsView | 'guiada' | 'cierre'

export type WorkspaceSource = {
  data: ReconciliationRun
  tipo: ReconciliationType
  initialVista?: string
  /** A link may lead to one month of the run. */
  month?: string
  contracts: Contracts
  onTab: (tab: WorkspaceTab) => void
}

const TABLES: MovementsView[] = ['banco', 'contabilidad', 'pendientes']
const FIRST_TABS: WorkspaceTab[] = [...TABLES, 'cierre']

/** A tab without a table still asks for side A's page, which counts what is pending. */
const tableOf = (tab: WorkspaceTab) => TABLES.find((view) => view === tab) ?? 'banco'

/** All that the screen of one run remembers, and what can be done there. */
export function useWorkspace({ data, tipo, initialVista, month, contracts, onTab }: WorkspaceSource) {
  const t = useReconciliationTexts()
  const facts = useRunFacts(data, tipo)
  const { run } = facts

  const [tab, setTab] = useState<WorkspaceTab>(FIRST_TABS.find((view) => view === initialVista) ?? 'guiada')
  const savedWork = useSavedWork(run)
  const pages = useMovementPages(run, tableOf(tab), savedWork?.filtering, month)
  const selection = useSelection(pages.info, savedWork?.selection)
  useSaveWork(run, pages.filtering, selection.chosen)
  const chooser = useRef<HTMLInputElement>(null)
  const decision = useAction()
  /** Whatever is done beside deciding: an export, fetching a group, handing over files. */
  const otherAction = useAction()
  const dialog = useRunDialog(run, initialVista, decision, otherAction)
  const exports = useExports(run, pages, otherAction)

  const readOnly = data.puede_conciliar === false || pages.forbidden

  function showTab(next: WorkspaceTab) {
    decision.dismiss()
    setTab(next)
    pages.show(tableOf(next))
    onTab(next)
  }

  /** With `shown`, only if that group is still as it was shown. */
  function submitDecision(asked: RunDecision, shown?: ReconciliationGroup) {
    async function send() {
      if (shown) await dialog.fetchGroup(shown.id, shown.revision_grupo)
      await apiClient.decideBankAccounting({ corrida: run.corrida, ...asked })
      // Before the new revision arrives, which would call the selection stale.
      selection.change([])
      dialog.showGroups()
    }
    otherAction.dismiss()
    const notice = t.pair('Guardamos los cambios en la conciliación.', 'Reconciliation changes saved.')
    return decision.run(send, { notice, refresh: DECISION_KEYS })
  }

  return {
    ...facts,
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
    readOnly,
    /** No decision can be taken now. */
    locked: readOnly || decision.busy,
    chooser,
    importFiles: () => chooser.current?.click(),
  }
}

export type Workspace = ReturnType<typeof useWorkspace>
export type InWorkspace = { workspace: Workspace }
