import { useMemo, useRef, useState } from 'react'
import { asList, asText } from '#base/values.ts'
import { useCan } from '#core/access.ts'
import { apiClient } from '#core/api/apiClient.ts'
import type {
  ReconciliationGroup,
  ReconciliationRun,
  ReconciliationType,
  RunDecision,
} from '#core/api/bankAccountingRecords.ts'
import { useAction } from '#kit/actions/useAction.ts'
import { warnOfDoubt } from '#kit/actions/warnOfDoubt.ts'
import { DECISION_KEYS, fetchGroups, type MovementsView } from '../queries.ts'
import { reconciliationTexts } from '../reconciliationTexts.ts'
import { useSelection } from '../selection/useSelection.ts'
import { useReconciliationTexts } from '../texts.ts'
import { useKeepWork, useKeptWork } from './keptWork.ts'
import { useExports } from './useExports.ts'
import { useMovementPages } from './useMovementPages.ts'

export type DialogMode =
  | { mode: 'manual' | 'conciliaciones' | 'historial' | 'reglas' | 'proceso' }
  /** The group as it was when it was opened: its revision is the one that a decision carries. */
  | { mode: 'detalle'; group: ReconciliationGroup }

export type WorkspaceTab = MovementsView | 'guiada' | 'cierre'

export type GroupFilters = { buscar: string; pagina: number; solo_diferencias: boolean }

export const ALL_GROUPS: GroupFilters = { buscar: '', pagina: 1, solo_diferencias: false }

export type WorkspaceSource = {
  data: ReconciliationRun
  tipo: ReconciliationType
  initialVista?: string
  onTab: (tab: WorkspaceTab) => void
}

const TABLES: MovementsView[] = ['banco', 'contabilidad', 'pendientes']
const FIRST_TABS: WorkspaceTab[] = [...TABLES, 'cierre']
const FIRST_DIALOGS = new Map<unknown, DialogMode>([
  ['cruces', { mode: 'conciliaciones' }],
  ['reglas', { mode: 'reglas' }],
])

/** A tab without a table still asks for side A's page, which counts what is pending. */
const tableOf = (tab: WorkspaceTab) => TABLES.find((view) => view === tab) ?? 'banco'

/** All that the screen of one run remembers, and what can be done there. */
export function useWorkspace({ data, tipo, initialVista, onTab }: WorkspaceSource) {
  const t = useReconciliationTexts()
  const can = useCan()
  const run = { tipo, corrida: data.corrida ?? '' }
  const entry = data.historial?.find(({ id }) => id === run.corrida)
  const labels = useMemo(
    () => ({
      banco: entry?.origen_banco || t.pair('Banco', 'Bank'),
      contabilidad: entry?.origen_empresa || t.pair('Contabilidad', 'Accounting'),
    }),
    [entry, t],
  )

  const texts = useMemo(() => reconciliationTexts(tipo, t.language), [tipo, t])

  const [tab, setTab] = useState<WorkspaceTab>(FIRST_TABS.find((view) => view === initialVista) ?? 'guiada')
  const kept = useKeptWork(run)
  const pages = useMovementPages(run, tableOf(tab), kept?.filtering)
  const selection = useSelection(pages.info, kept?.selection)
  useKeepWork(run, pages.filtering, selection.chosen)
  const chooser = useRef<HTMLInputElement>(null)
  const [dialog, setDialog] = useState(FIRST_DIALOGS.get(initialVista))
  const [groupFilters, setGroupFilters] = useState(ALL_GROUPS)
  const decision = useAction()
  /** Whatever is done beside deciding: an export, fetching a group, handing over files. */
  const errand = useAction()
  const exports = useExports(run, pages, errand)

  const readOnly = data.puede_conciliar === false || pages.forbidden

  function showTab(next: WorkspaceTab) {
    decision.dismiss()
    setTab(next)
    pages.show(tableOf(next))
    onTab(next)
  }

  function open(next: DialogMode, filters = groupFilters) {
    decision.dismiss()
    errand.dismiss()
    setGroupFilters(filters)
    setDialog(next)
  }

  function submitDecision(asked: RunDecision) {
    const doubt = t.pair(
      'Puede que se haya guardado igual: revisá las conciliaciones antes de repetirlo.',
      'It may have been saved all the same: check the matches before you repeat it.',
    )
    async function send() {
      await apiClient.decideBankAccounting({ corrida: run.corrida, ...asked }).catch(warnOfDoubt(doubt))
      // Before the new revision arrives, which would call the selection stale.
      selection.change([])
      setDialog({ mode: 'conciliaciones' })
    }
    errand.dismiss()
    const notice = t.pair('Guardamos los cambios en la conciliación.', 'Reconciliation changes saved.')
    return decision.run(send, { notice, refresh: DECISION_KEYS })
  }

  const openGroupById = (grupo: string) =>
    errand.run(async () => {
      decision.dismiss()
      const [group] = (await fetchGroups(run, { grupo })).grupos
      if (!group)
        throw new Error(
          t.pair('La conciliación cambió. Actualizá la vista.', 'The reconciliation changed. Refresh the view.'),
        )
      setDialog((opened) => opened ?? { mode: 'detalle', group })
    })

  return {
    data,
    tab,
    showTab,
    chooser,
    run,
    entry,
    labels,
    pages,
    selection,
    exports,
    decision,
    errand,
    dialog,
    open,
    groupFilters,
    setGroupFilters,
    submitDecision,
    openGroupById,
    texts,
    sourceIssues: asList(data.revision).map(asText).filter(Boolean),
    mayExport: can('exportar'),
    readOnly,
    title: entry?.nombre_asociacion || texts.workspaceTitle,
    openMatches: () => open({ mode: 'conciliaciones' }, ALL_GROUPS),
    importFiles: () => chooser.current?.click(),
    /** No decision can be taken now. */
    locked: readOnly || decision.busy,
    close() {
      // It has been read there. A failure stays in sight.
      if (decision.notice) decision.dismiss()
      setDialog(undefined)
    },
  }
}

export type Workspace = ReturnType<typeof useWorkspace>
export type InWorkspace = { workspace: Workspace }
