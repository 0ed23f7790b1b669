/*
 * Shows the personal finances of one month: a toolbar with tabs, the month's figures and the views
 * listed in `VIEWS`, of which the selected one is visible. `useHouseholdData` supplies two
 * versions of the data: `source.data` decides whether the panel shows its content, while
 * `latestData` feeds the views and the drawer, so they can stay mounted while a month is missing.
 * The views share the page's `writes`, whose result appears above the panel. The movement drawer
 * runs its own writes and hands over only a notice, through `showNotice`.
 */
import { useId, useState } from 'react'
import type { PersonalFinanceWorkspaceData } from '#core/api/personalFinanceRecords.ts'
import { Card } from '#core/ui/Card.tsx'
import { StickyMessage } from '#kit/actions/StickyMessage.tsx'
import { ErrorBoundary } from '#kit/loading/ErrorBoundary.tsx'
import { KeepMounted } from '#kit/page/KeepMounted.tsx'
import { ViewTabs } from '#kit/page/ViewTabs.tsx'
import { useHideSectionPeriod } from '#kit/sections/SectionFilterContext.ts'
import type { WorkspaceProps } from '#widgets/workspaceProps.ts'
import { EmptyWorkspace, Overview, Workspace, WorkspaceBody } from '#workspaces/shared/analytics/Workspace.tsx'
import { WriteResultAlert } from '#workspaces/shared/page/PageAlerts.tsx'
import { useWrites } from '#workspaces/shared/page/useWrites.ts'
import { MovementDrawer } from './forms/MovementDrawer.tsx'
import { HouseholdToolbar } from './HouseholdToolbar.tsx'
import { MonthFigures } from './MonthFigures.tsx'
import { HOUSEHOLD_KEYS, useHouseholdData } from './useHouseholdData.ts'
import { VIEWS } from './views.tsx'

const COLUMN = 'flex flex-col gap-3.5 @3xl:gap-4.5'

export function PersonalFinanceWorkspace(props: WorkspaceProps<PersonalFinanceWorkspaceData>) {
  useHideSectionPeriod(true)
  // Ties the tabs to the panel: the panel's id and the tab id in its `aria-labelledby` are both
  // built from this prefix.
  const id = useId()
  const household = useHouseholdData(props)
  const { source, latestData, canEdit } = household
  const writes = useWrites(HOUSEHOLD_KEYS)
  // Must be the `value` of an entry in `VIEWS`, otherwise no view would be visible at first.
  const [view, setView] = useState('resumen')
  const [drawerOpen, setDrawerOpen] = useState(false)

  // The alert above the panel serves all the views, so a notice is dismissed first. It would
  // otherwise stay above a view it has nothing to do with.
  function openView(next: string) {
    if (writes.notice) writes.dismiss()
    setView(next)
  }

  // This return must stay below the hooks, which have to run in the same order on each render.
  if (!latestData && !source.error && !source.preview)
    return <EmptyWorkspace>Cargando finanzas personales…</EmptyWorkspace>
  // Counts come from `source.data`, not `latestData`, so that the tabs do not show another month's
  // counts while the panel is hidden. A view without `count` gets none.
  const tabs = VIEWS.map(({ value, label, count }) => ({ value, label, count: source.data && count?.(source.data) }))

  return (
    <Workspace source={source}>
      <div className={COLUMN}>
        <HouseholdToolbar household={household} onNew={() => setDrawerOpen(true)}>
          <ViewTabs
            label="Vistas de finanzas personales"
            overflow="scroll"
            idBase={id}
            items={tabs}
            value={view}
            onChange={openView}
          />
        </HouseholdToolbar>
        <StickyMessage>
          <WriteResultAlert writes={writes} />
        </StickyMessage>
        <div role="tabpanel" id={`${id}-panel`} aria-labelledby={`${id}-tab-${view}`}>
          {!source.data && (
            <Card className="overflow-clip">
              <WorkspaceBody source={source}>{() => null}</WorkspaceBody>
            </Card>
          )}
          {/* Hide the content instead of removing it, so that typed text is not lost if a month fails to load. */}
          <KeepMounted visible={Boolean(source.data)}>
            <Overview source={{ ...source, data: latestData }} className={COLUMN}>
              {(data) => (
                <>
                  <MonthFigures data={data} />
                  {VIEWS.map(({ value, View }) => (
                    <KeepMounted key={value} visible={value === view}>
                      <ErrorBoundary resetKey={data}>
                        <View data={data} writes={canEdit ? writes : undefined} />
                      </ErrorBoundary>
                    </KeepMounted>
                  ))}
                </>
              )}
            </Overview>
          </KeepMounted>
        </div>
      </div>
      {latestData && (
        <MovementDrawer
          open={drawerOpen}
          month={latestData.mes}
          defaultDate={latestData.hoy}
          defaultCurrency={latestData.moneda}
          onOpenChange={setDrawerOpen}
          onSaved={writes.showNotice}
        />
      )}
    </Workspace>
  )
}
