/*
 * Shows the activities of the workspace under filter chips, with a form to add one for users who
 * can edit. The filter and the open state of the form live in `controls` and change through
 * `change`, and the form's text lives in `draft`, so all three belong to the parent. The
 * activities are first filtered, then cut to the rows that are rendered, and each row gets the
 * quick actions and its own busy flag.
 */
import { useMemo, useState } from 'react'
import { useFocusAfterViewChange } from '#base/lostFocus.ts'
import type { CrmWorkspaceData } from '#core/api/crm.ts'
import { ActionButton } from '#core/ui/Button.tsx'
import { EmptyState } from '#kit/loading/ScreenState.tsx'
import { PlusIcon } from '#locale/brivokUiIcons.ts'
import { formatNumber } from '#locale/formatNumbers.ts'
import type { ChangeControls } from '#workspaces/shared/analytics/data/useControls.ts'
import { FilterChips } from '#workspaces/shared/page/FilterChips.tsx'
import { type ActivityDraft, ActivityForm } from '../deal/ActivityForm.tsx'
import { filterActivities, type PipelineControls } from '../pipelineRules.ts'
import { useIncrementalList } from '../useIncrementalList.ts'
import type { QuickActions } from '../useQuickActions.ts'
import { CardWithFilters } from './CardWithFilters.tsx'
import { TaskRow } from './TaskRow.tsx'

/**
 * `draft` is passed in and not created here, so what the user typed does not depend on this
 * component or the form staying mounted.
 */
type Props = {
  data: CrmWorkspaceData
  canEdit: boolean
  controls: PipelineControls
  change: ChangeControls<PipelineControls>
  actions: QuickActions
  draft: ActivityDraft
}

export function TaskList({ data, canEdit, controls, change, actions: { toggleDone, remove, busy }, draft }: Props) {
  const { taskFilter, activityFormOpen } = controls
  // Both the activities and the current day `hoy` come from `data`, so new data or another filter
  // recomputes the list. Opening the form or a change in `busy` does not.
  const listed = useMemo(() => filterActivities(data.activities, taskFilter, data.hoy), [data, taskFilter])
  // `listed` holds every match, `rows` just the items to render now. The hook's `list` ref must
  // stay on the `ul` that holds those rows.
  const { list, renderedItems: rows } = useIncrementalList(listed)
  // The hook follows the open state of the form, and its ref sits on the toggle button, which
  // stays mounted when the form goes away.
  const toggle = useFocusAfterViewChange<HTMLButtonElement>(activityFormOpen)
  // Focus the form only if the user has just opened it, not if it is still open when the user returns to this view.
  const [wasOpenedByUser, setWasOpenedByUser] = useState(false)

  // Cancelling closes the form without touching the draft, so the text is still in `draft` if the
  // form is opened again. Saving resets the draft first and then closes.
  const closeForm = () => change({ activityFormOpen: false })
  function handleSaved() {
    draft.reset()
    closeForm()
  }

  return (
    <CardWithFilters
      chips={
        <FilterChips
          label="Estado"
          value={taskFilter}
          onChange={(chosen) => change({ taskFilter: chosen })}
          chips={[
            { value: 'pending', label: 'Pendientes' },
            { value: 'overdue', label: `Vencidas (${formatNumber(data.kpis.overdueTasks)})` },
            { value: 'today', label: `Hoy (${formatNumber(data.kpis.todayTasks)})` },
            { value: 'done', label: 'Completadas' },
            { value: 'all', label: 'Todas' },
          ]}
        />
      }
      action={
        canEdit && (
          <ActionButton
            ref={toggle}
            type="button"
            aria-expanded={activityFormOpen}
            onClick={() => {
              // This local state starts as false on each mount, while `activityFormOpen` comes
              // from outside and can already be true. It is set before the change that shows the
              // form, so that the form gets `autoFocus` on its first render. A click that closes
              // the form sets it too, which has no effect while no form is rendered.
              setWasOpenedByUser(true)
              change({ activityFormOpen: !activityFormOpen })
            }}
          >
            <PlusIcon />
            Registrar actividad
          </ActionButton>
        )
      }
    >
      {canEdit && activityFormOpen && (
        <div className="border-b px-4.5 py-4 print:hidden">
          <ActivityForm
            draft={draft}
            deals={data.deals}
            autoFocus={wasOpenedByUser}
            onSaved={handleSaved}
            onCancel={closeForm}
          />
        </div>
      )}
      {rows.length === 0 && <EmptyState>No hay actividades o tareas en esta vista.</EmptyState>}
      <ul ref={list} className="divide-y empty:hidden">
        {rows.map((activity) => (
          <TaskRow
            key={activity.id}
            activity={activity}
            canEdit={canEdit}
            toggleDone={toggleDone}
            remove={remove}
            today={data.hoy}
            busy={busy.includes(activity.id)}
          />
        ))}
      </ul>
    </CardWithFilters>
  )
}
