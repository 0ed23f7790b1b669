import { useQuery } from '@tanstack/react-query'
import { useEffect, useLayoutEffect, useRef, useState } from 'react'
import { useNavigate, useSearchParams } from 'react-router'
import { withChangedParameters } from '#base/withChangedParameters.ts'
import type { ReconciliationType } from '#core/api/bankAccountingRecords.ts'
import { PageSkeleton } from '#kit/loading/PageSkeleton.tsx'
import { ScreenState, STANDALONE_CARD_IF_FLAT } from '#kit/loading/ScreenState.tsx'
import { clearSectionContext, setSectionSelection } from '#kit/sections/sectionContext.ts'
import { useLanguage } from '#locale/language.ts'
import { ReconciliationDashboard } from './dashboard/ReconciliationDashboard.tsx'
import { type FeeContractActions, useFeeContractActions } from './fees/useFeeContractActions.ts'
import { NextStepPrompt } from './NextStepPrompt.tsx'
import { summaryQuery } from './queries.ts'
import { reconciliationTexts } from './reconciliationTexts.ts'
import { BackButton } from './run/BackButton.tsx'
import { ReconciliationWorkspace } from './run/ReconciliationWorkspace.tsx'
import { useReconciliationTexts } from './useReconciliationTexts.ts'

export type ShellProps = {
  tipo?: ReconciliationType
  /** The section whose docked assistant receives the id of the open run. If undefined, no assistant receives it. */
  sectionId?: string | null
  widgetId?: string
  /**
   * The first view: a tab, `reglas` for the rules, or `cruces` for the list of groups. Any value skips the dashboard.
   */
  initialVista?: string
}

function NoRunYet({ tipo }: { tipo: ReconciliationType }) {
  const t = useReconciliationTexts()
  const navigate = useNavigate()
  const { emptyHint, preparePrompt } = reconciliationTexts(tipo, t.language)
  return (
    <NextStepPrompt
      title={t.pair('Prepará tu espacio de conciliación', 'Prepare your reconciliation workspace')}
      hint={emptyHint}
      action={t.pair('Preparar una comparación', 'Prepare a comparison')}
      onClick={() => navigate('/', { state: { prompt: preparePrompt } })}
    />
  )
}

/** The visible screen: the dashboard (`tablero`) or a run. If `run` is undefined, the server chooses the run. */
type DashboardOrRun = { mode: 'tablero' } | { mode: 'trabajo'; run?: string }

/** Opens the run that a link names in the URL's `corrida`. A run that the user chooses here is not added to the URL. */
function useVisibleDashboardOrRun(initialVista?: string) {
  const [parameters, setParameters] = useSearchParams()
  const linkedRun = parameters.get('corrida') || undefined
  const [view, setView] = useState<DashboardOrRun>(
    initialVista || linkedRun ? { mode: 'trabajo', run: linkedRun } : { mode: 'tablero' },
  )
  const [lastLinkedRun, setLastLinkedRun] = useState(linkedRun)
  if (linkedRun !== lastLinkedRun) {
    setLastLinkedRun(linkedRun)
    if (linkedRun) setView({ mode: 'trabajo', run: linkedRun })
  }
  function show(next: DashboardOrRun) {
    setView(next)
    // Remove the run from the URL. Otherwise a reload would return to it, and clicking its link again would do nothing.
    if (linkedRun) setParameters(withChangedParameters(parameters, { corrida: undefined }), { replace: true })
  }
  return {
    view,
    openRun: (run: string) => show({ mode: 'trabajo', run: run || undefined }),
    showDashboard: () => show({ mode: 'tablero' }),
  }
}

type RunProps = ShellProps & {
  tipo: ReconciliationType
  run?: string
  contracts: FeeContractActions
  onRun: (run: string) => void
  onBack: () => void
}

function ChosenRun({ tipo, sectionId, widgetId, run, ...workspace }: RunProps) {
  const summary = useQuery(summaryQuery(tipo, run))
  const { isLoading } = summary
  const visibleRun = run ?? summary.data?.corrida
  const association = summary.data?.historial?.find(({ id }) => id === visibleRun)?.nombre_asociacion

  useLayoutEffect(() => {
    if (!sectionId) return
    const contribution = `bank-accounting:${widgetId ?? 'unico'}`
    setSectionSelection(sectionId, contribution, visibleRun, isLoading, association)
    return () => clearSectionContext(sectionId, contribution)
  }, [sectionId, widgetId, visibleRun, isLoading, association])

  // Once a run has loaded, keep showing it even if refetching it fails. Otherwise the selection and the text typed into
  // its dialogs would be lost.
  if (summary.data?.corrida) {
    const { data } = summary
    return (
      <ReconciliationWorkspace
        key={`${tipo}:${data.corrida}`}
        {...workspace}
        data={data}
        tipo={tipo}
        summary={summary}
      />
    )
  }
  return (
    <>
      {(summary.error || summary.data) && <BackButton tipo={tipo} onBack={workspace.onBack} className="mb-2" />}
      <ScreenState query={summary} loading={<PageSkeleton variant="workspace" />} className={STANDALONE_CARD_IF_FLAT}>
        {() => <NoRunYet tipo={tipo} />}
      </ScreenState>
    </>
  )
}

export function BankAccountingShell({ tipo = 'banco', ...props }: ShellProps) {
  const { view, openRun, showDashboard } = useVisibleDashboardOrRun(props.initialVista)
  const top = useRef<HTMLElement>(null)
  const lastMode = useRef(view.mode)
  const { dashboardTitle, workspaceTitle } = reconciliationTexts(tipo, useLanguage())
  const contracts = useFeeContractActions()

  // After a change between the dashboard and a run, the clicked button no longer exists. Move focus to the top.
  useEffect(() => {
    if (lastMode.current === view.mode) return
    lastMode.current = view.mode
    top.current?.focus()
  }, [view.mode])

  return (
    <div>
      <section
        ref={top}
        tabIndex={-1}
        aria-label={view.mode === 'tablero' ? dashboardTitle : workspaceTitle}
        className="scroll-mt-24 outline-none"
      />
      {view.mode === 'tablero' ? (
        <ReconciliationDashboard tipo={tipo} contracts={contracts} onOpen={openRun} />
      ) : (
        <ChosenRun {...props} tipo={tipo} run={view.run} contracts={contracts} onRun={openRun} onBack={showDashboard} />
      )}
    </div>
  )
}
