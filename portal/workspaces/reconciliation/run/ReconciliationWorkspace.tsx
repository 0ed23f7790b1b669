/*
 * Lays out the screen of one reconciliation run: header, source issues, tabs, the content of the
 * current tab, a sticky panel at the bottom and, when one is open, a dialog. `useWorkspace` builds
 * a single `workspace` object that is handed to these parts, so a tab change or a selection made
 * in one part reaches the others through it. The full-screen flag is kept here instead, because
 * the card, the menu and the position of the panel depend on it. The selection panel and the
 * dialog share one function that finds a place for the focus.
 */
import type { UseQueryResult } from '@tanstack/react-query'
import { useRef, useState } from 'react'
import type { ReconciliationRun } from '#core/api/bankAccountingRecords.ts'
import { Warning } from '#kit/actions/Warning.tsx'
import { FailedState, ScreenState } from '#kit/loading/ScreenState.tsx'
import { useAssistantOverlap } from '#kit/sections/AssistantSpacer.tsx'
import { ReconciliationControlCenter } from '../close/ReconciliationControlCenter.tsx'
import { ComparisonPicker } from '../comparison/ComparisonPicker.tsx'
import { RunSummary } from '../guide/RunSummary.tsx'
import { toServerType } from '../queries.ts'
import { SelectionPanel } from '../selection/SelectionPanel.tsx'
import { SelectionWarnings } from '../selection/SelectionWarnings.tsx'
import { useReconciliationTexts } from '../useReconciliationTexts.ts'
import { TAB_STOP } from '../worktable/BankWorktable.tsx'
import { BackButton } from './BackButton.tsx'
import { CardOrFullScreen } from './CardOrFullScreen.tsx'
import { LastActionMessage } from './LastActionMessage.tsx'
import { MovementsTab } from './MovementsTab.tsx'
import { useSpaceForPanel } from './useSpaceForPanel.ts'
import { useWorkspace, type WorkspaceOptions } from './useWorkspace.ts'
import { WorkspaceDialog } from './WorkspaceDialog.tsx'
import { WorkspaceMenu } from './WorkspaceMenu.tsx'
import { WorkspaceTabs } from './WorkspaceTabs.tsx'

function SourceIssues({ issues }: { issues: string[] }) {
  const t = useReconciliationTexts()
  // An empty list draws nothing, so a run without issues shows no warning heading.
  if (!issues.length) return null
  return (
    <Warning role="status" points={issues}>
      <p className="font-semibold">
        {t.pair('Revisá estos datos antes de conciliar', 'Review these source issues before reconciling')}
      </p>
    </Warning>
  )
}

type Props = WorkspaceOptions & {
  /**
   * The query that returned `data`. If refetching fails, only the guide shows the error, and the rest of the screen
   * keeps `data`.
   */
  summary: UseQueryResult<ReconciliationRun>
  /**
   * Receives the run picked in `ComparisonPicker`. This component does not switch runs itself.
   */
  onRun: (run: string) => void
  onBack: () => void
}

/** The screen of one run. It is remounted for each run, so that no selection is carried over to another run. */
export function ReconciliationWorkspace({ summary, onRun, onBack, ...source }: Props) {
  const t = useReconciliationTexts()
  // `source` holds what remains of the props after `summary`, `onRun` and `onBack` are taken out,
  // which is exactly the options of the workspace.
  const workspace = useWorkspace(source)
  // As local state, this starts as false again after a remount, so a newly opened run begins as a
  // card.
  const [expanded, setExpanded] = useState(false)
  // Added to the `bottom` of the sticky panel while the screen is a card. An overlap of 56 gives
  // 64 pixels, which leaves a gap of 8. In full screen the panel sits at 0 instead.
  const dock = useAssistantOverlap()
  const panelRef = useRef<HTMLDivElement>(null)
  useSpaceForPanel(panelRef, expanded, workspace.tab)
  /**
   * Returns the element to focus if the clicked button has disappeared: a row of the table or, without a table, the
   * current tab.
   */
  function findFallbackFocus() {
    // The search starts from the parent of the panel, so the panel must stay a sibling of the tabs
    // and the table. Its div is rendered even when it has no children and is then hidden by CSS,
    // so the ref does not depend on a selection. The second selector relies on `WorkspaceTabs`
    // setting `aria-current` on the current tab alone.
    const sheet = panelRef.current?.parentElement
    return sheet?.querySelector<HTMLElement>(TAB_STOP) ?? sheet?.querySelector<HTMLElement>('nav [aria-current]')
  }
  const { tab, title, pages } = workspace
  const { shown } = workspace.dialog
  // The guide also gets `MovementsTab` here, but it is not drawn, because the markup below tests
  // for 'guiada' first and renders `RunSummary`.
  const Content = tab === 'cierre' ? ReconciliationControlCenter : MovementsTab
  // An error of the movements query appears above the guide and the close tab, unless `summary`
  // has failed as well. The last action message is left out of the panel while a dialog is open.
  return (
    <CardOrFullScreen title={title} expanded={expanded} onExitFullScreen={() => setExpanded(false)}>
      <header className="flex flex-wrap items-center gap-2">
        <div className="flex min-w-0 flex-1 basis-72 items-center gap-2">
          <BackButton tipo={source.tipo} onBack={onBack} className="-ml-1.5 px-2" />
          <span className="mr-1 h-5 w-px shrink-0 bg-line print:hidden" />
          <h2 title={title} className="wrap-anywhere line-clamp-2 text-heading">
            {title}
          </h2>
        </div>
        <div className="flex flex-wrap items-center gap-2 print:hidden">
          <ComparisonPicker data={source.data} tipo={toServerType(source.tipo)} onSelect={onRun} />
          <WorkspaceMenu workspace={workspace} expanded={expanded} onExpanded={setExpanded} />
        </div>
      </header>
      <SourceIssues issues={workspace.sourceIssues} />
      <WorkspaceTabs workspace={workspace} />
      {(tab === 'guiada' || tab === 'cierre') && pages.error && !summary.error && (
        <FailedState
          error={pages.error}
          onRetry={pages.refetch}
          retryLabel={t.pair('Actualizar', 'Refresh')}
          className="min-h-0 p-0"
        />
      )}
      {tab === 'guiada' ? (
        <ScreenState query={summary}>{() => <RunSummary workspace={workspace} />}</ScreenState>
      ) : (
        <Content workspace={workspace} />
      )}
      <div
        ref={panelRef}
        style={{ bottom: expanded ? 0 : dock + 8 }}
        className="sticky z-10 grid grid-cols-1 gap-2 empty:hidden print:hidden"
      >
        <SelectionWarnings workspace={workspace} />
        {workspace.selection.rows.length > 0 && (
          <SelectionPanel workspace={workspace} findFallbackFocus={findFallbackFocus} />
        )}
        {!shown && <LastActionMessage workspace={workspace} />}
      </div>
      {shown && <WorkspaceDialog workspace={workspace} shown={shown} findFallbackFocus={findFallbackFocus} />}
    </CardOrFullScreen>
  )
}
