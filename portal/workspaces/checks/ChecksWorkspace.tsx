/*
 * Shows the checks of a section as an overview above a card that switches between a list, three
 * summaries and a due date agenda. The controls and the agenda month live here. Together with the
 * section's filters they form the query of one shared source, from which the overview, the toolbar
 * and the views read. Clicks in the overview and in the tables by bank and status come back as
 * changes of the controls, which alter that query and open the list.
 */
import { useMemo } from 'react'
import { createStore } from '#base/store.ts'
import { apiClient } from '#core/api/apiClient.ts'
import type { CheckRecord, ChecksWorkspaceData } from '#core/api/checkRecords.ts'
import { businessToday, monthOf } from '#locale/calendar.ts'
import { DueDateAgenda } from '#widgets/dueDates/DueDateAgenda.tsx'
import type { WorkspaceProps } from '#widgets/workspaceProps.ts'
import { createPaging } from '#workspaces/shared/analytics/data/createPaging.ts'
import {
  useChangeAndScrollToList,
  useControls,
  useHidePeriodFilterWhileUnused,
  useResetOnSectionFilterChange,
} from '#workspaces/shared/analytics/data/useControls.ts'
import { useWorkspaceData } from '#workspaces/shared/analytics/data/useWorkspaceData.ts'
import { useChartVisibility } from '#workspaces/shared/analytics/figures/useChartVisibility.ts'
import { ListCard, Overview, Workspace } from '#workspaces/shared/analytics/Workspace.tsx'
import { ChecksOverview } from './ChecksOverview.tsx'
import { ChecksToolbar } from './ChecksToolbar.tsx'
import { buildChecksQuery, controlsForCheckStatus, INITIAL_CONTROLS, keyOfCheck } from './checkControls.ts'
import { CheckList } from './list/CheckList.tsx'
import { ChecksByMonth } from './summaries/ChecksByMonth.tsx'
import { ChecksByBank, ChecksByStatus } from './summaries/groupTables.tsx'

const PAGE_SIZE = 50
const PAGING = createPaging<CheckRecord>(keyOfCheck)

export function ChecksWorkspace({ d: payload, filtros = {}, preview }: WorkspaceProps<ChecksWorkspaceData>) {
  const { periodo, desde, hasta, plataforma, sociedad } = filtros
  const [controls, change] = useControls(INITIAL_CONTROLS)
  // A bank picked in the table by bank takes precedence over `plataforma` in buildChecksQuery, so
  // a leftover pick would mask a platform newly chosen in the section.
  useResetOnSectionFilterChange({ bank: plataforma }, change)
  // `changeAndScroll` is for the overview, which lies outside the list card. Clicks within the
  // card use plain `change`.
  const { changeAndScroll, listCard } = useChangeAndScrollToList(change)
  // Unlike other storage keys, this one contains colons. Do not change it, because users have it stored on their
  // computers.
  const chart = useChartVisibility('brivok:checks:showChart')
  const changeView = useHidePeriodFilterWhileUnused(controls.view === 'agenda', change)

  // Keep the open row when the view changes, but not when the section's filters change.
  const openRow = useMemo(
    () => createStore<string | undefined>(undefined),
    [periodo, desde, hasta, plataforma, sociedad],
  )

  const [agenda, changeAgenda] = useControls<{ month?: string }>({}, filtros.mes)
  // `||` also skips an empty month, not only a missing one.
  const firstMonth = payload?.mes_agenda || monthOf(businessToday())
  // A month picked in the agenda wins, then the section's month, then the first month. With
  // '2026-06' in the payload, no section month and a pick of '2026-08', this gives '2026-08'.
  const month = agenda.month ?? (filtros.mes || firstMonth)
  const showMonth = (month: string) => changeAgenda({ month })

  // Both queries have equal values while no control is changed, no agenda month is picked and the
  // section sets no month. Keep building them with the same function, so that they differ only in
  // the chosen values.
  const source = useWorkspaceData({
    name: 'checks-workspace',
    fetch: (query, signal) => apiClient.checksWorkspace({ ...query, limite: PAGE_SIZE }, signal),
    query: buildChecksQuery(filtros, controls, month),
    initialQuery: buildChecksQuery(filtros, INITIAL_CONTROLS, firstMonth),
    paging: PAGING,
    payload,
    preview,
  })

  // The keys must match the values of `controls.view`. Each call creates the elements of all
  // views, but React mounts only the one that is looked up, so a view loses its local state when
  // the user leaves it.
  const renderViews = (data: ChecksWorkspaceData) => ({
    cheques: <CheckList source={source} controls={controls} change={change} openRow={openRow} sociedad={sociedad} />,
    banco: <ChecksByBank banks={data.por_banco} onPick={(bank) => change({ view: 'cheques', bank })} />,
    estado: (
      <ChecksByStatus
        statuses={data.por_estado}
        onPick={(reported) => change({ ...controlsForCheckStatus('todos'), reported })}
      />
    ),
    mensual: <ChecksByMonth months={data.por_mes} chart={chart} />,
    agenda: (
      <div className="@lg:p-4.5 p-3">
        <DueDateAgenda d={data.agenda} onMes={showMonth} />
      </div>
    ),
  })

  return (
    <Workspace source={source}>
      <Overview source={source}>
        {(data) => (
          <ChecksOverview data={data} onStatus={(status) => changeAndScroll(controlsForCheckStatus(status))} />
        )}
      </Overview>
      <ListCard
        ref={listCard}
        source={source}
        controls={
          <ChecksToolbar
            source={source}
            controls={controls}
            change={change}
            changeView={changeView}
            month={month}
            onMonth={showMonth}
          />
        }
      >
        {(data) => renderViews(data)[controls.view]}
      </ListCard>
    </Workspace>
  )
}
