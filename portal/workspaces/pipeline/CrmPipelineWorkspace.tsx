/*
 * Renders the sales pipeline screen: a toolbar, summary figures and one of four views of the same
 * deals. The controls feed the data hook, and its result goes to the toolbar, the chosen view and
 * the deal drawer. This component owns the state that those parts share: the deal open in the
 * drawer, the last moved deal and the last saved deal. A move or a save flows back here, and from
 * here to the board, which uses it to restore the focus.
 */
import { useCallback, useState } from 'react'
import type { CrmDeal, CrmStage, CrmWorkspaceData } from '#core/api/crm.ts'
import { Card } from '#core/ui/Card.tsx'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { StickyMessage } from '#kit/actions/StickyMessage.tsx'
import { useHideSectionPeriod } from '#kit/sections/SectionFilterContext.ts'
import type { WorkspaceProps } from '#widgets/workspaceProps.ts'
import { useControls } from '#workspaces/shared/analytics/data/useControls.ts'
import { EmptyWorkspace, Overview, Workspace, WorkspaceBody } from '#workspaces/shared/analytics/Workspace.tsx'
import { stageOf } from '#workspaces/shared/crm.ts'
import { Board } from './board/Board.tsx'
import type { MovedDeal } from './board/StageColumn.tsx'
import { useActivityDraft } from './deal/ActivityForm.tsx'
import { DealDrawer, type SavedDeal } from './deal/DealDrawer.tsx'
import type { StoredOrNewDeal } from './deal/dealDraft.ts'
import { PipelineFigures } from './PipelineFigures.tsx'
import { PipelineToolbar } from './PipelineToolbar.tsx'
import { INITIAL_CONTROLS } from './pipelineRules.ts'
import { usePipelineData } from './usePipelineData.ts'
import { useQuickActions } from './useQuickActions.ts'
import { DealList } from './views/DealList.tsx'
import { Funnel } from './views/Funnel.tsx'
import { TaskList } from './views/TaskList.tsx'

export function CrmPipelineWorkspace(props: WorkspaceProps<CrmWorkspaceData>) {
  useHideSectionPeriod(true)
  const [controls, change] = useControls(INITIAL_CONTROLS)
  const pipeline = usePipelineData(props, controls)
  const { source, latestData, currency, deals, canEdit } = pipeline
  const actions = useQuickActions()
  // A deal without an id is a new one. The drawer's key then falls back to the stage, such as
  // 'lead', so opening another deal remounts the drawer instead of reusing its state.
  const [openedDeal, setOpenedDeal] = useState<StoredOrNewDeal>()
  // Each move stores a new object. The board's columns compare it by reference, so a second move
  // of the same deal to the same stage still counts as a new move.
  const [movedDeal, setMovedDeal] = useState<MovedDeal>()
  const [savedDeal, setSavedDeal] = useState<SavedDeal>()
  const { activityFormOpen } = controls
  // Keep the draft here, so that an unsaved activity survives a change of view and a failed request.
  const draft = useActivityDraft(undefined, {
    name: activityFormOpen ? 'actividad-pipeline' : undefined,
    warnOnLeave: activityFormOpen,
    keptAcrossViews: true,
  })

  const { move } = actions
  // The moved deal is recorded only if the move reports success, so a failed move does not shift
  // the focus. The callback keeps its identity while `move` does, which the memoized board needs
  // to skip renders.
  const moveDeal = useCallback(
    async (deal: CrmDeal, stage: CrmStage) => (await move(deal, stage)) && setMovedDeal({ id: deal.id, stage }),
    [move],
  )

  // Closing without a deal means that nothing was saved, and it also clears an older notice. After
  // a save, only a deal that already had an id counts as moved, because a new one had no earlier
  // card to lose the focus from.
  function closeDrawer(deal?: SavedDeal) {
    if (deal && openedDeal?.id) setMovedDeal({ id: openedDeal.id, stage: deal.stage })
    setSavedDeal(deal)
    setOpenedDeal(undefined)
  }

  // The chosen currency, search or owner may hide the saved deal. In that case, say where the deal is, so that the user
  // does not enter it again.
  const isSaved = ({ title, stage, currency }: CrmDeal) =>
    title === savedDeal?.title && stage === savedDeal.stage && currency === savedDeal.currency
  // Setting state during render makes React render again at once, before the children. The
  // condition is false after that, since there is no saved deal left, so this cannot loop.
  if (savedDeal && deals.some(isSaved)) setSavedDeal(undefined)

  function renderView(data: CrmWorkspaceData) {
    switch (controls.view) {
      case 'kanban':
        return (
          <Board
            data={data}
            deals={deals}
            canEdit={canEdit}
            movedDeal={movedDeal}
            busy={actions.busy}
            onOpen={setOpenedDeal}
            onMove={moveDeal}
          />
        )
      case 'lista':
        return (
          <DealList
            deals={deals}
            currency={currency}
            change={change}
            filter={controls.dealFilter}
            isPreviousData={source.isPreviousData}
            onOpen={setOpenedDeal}
          />
        )
      case 'tareas':
        return (
          <TaskList data={data} canEdit={canEdit} controls={controls} change={change} actions={actions} draft={draft} />
        )
      case 'embudo':
        return <Funnel data={data} />
    }
  }

  // The loading text appears only while there is nothing else to show. An error or a preview goes
  // on to the full layout, where the toolbar must cope with missing data.
  if (!latestData && !source.error && !source.preview)
    return <EmptyWorkspace>Cargando pipeline comercial…</EmptyWorkspace>
  const body = <WorkspaceBody source={source}>{renderView}</WorkspaceBody>
  return (
    <Workspace source={source}>
      <PipelineToolbar
        pipeline={pipeline}
        controls={controls}
        change={change}
        onNew={() => setOpenedDeal({ stage: 'lead' })}
      />
      {savedDeal && (
        <ActionLine
          notice={`Guardamos «${savedDeal.title}» en ${stageOf(savedDeal.stage).label}, en ${savedDeal.currency}. No se ve acá por la moneda o los filtros elegidos.`}
          dismiss={() => setSavedDeal(undefined)}
        />
      )}
      <Overview source={source}>{(data) => <PipelineFigures data={data} />}</Overview>
      <div className="flex flex-col gap-3.5">
        <StickyMessage>
          <ActionLine error={actions.error} />
        </StickyMessage>
        {source.data ? body : <Card className="overflow-clip">{body}</Card>}
      </div>
      {openedDeal && (
        <DealDrawer
          key={openedDeal.id ?? openedDeal.stage}
          deal={openedDeal}
          defaultCurrency={currency}
          canEdit={canEdit}
          activities={latestData?.activities.filter(({ dealId }) => dealId === openedDeal.id) ?? []}
          onClose={() => closeDrawer()}
          onSaved={closeDrawer}
        />
      )}
    </Workspace>
  )
}
