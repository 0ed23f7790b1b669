/*
 * Draws the row above the pipeline views: view tabs with counts, currency switch, owner filter,
 * search box and the button for a new deal. It keeps no state of its own. Each control reports a
 * partial change through `change`, and the new values come back as props.
 */
import { ActionButton } from '#core/ui/Button.tsx'
import { renderOptions } from '#kit/fields/renderOptions.tsx'
import { SearchBox } from '#kit/fields/SearchBox.tsx'
import { Select } from '#kit/fields/Select.tsx'
import { ViewTabs } from '#kit/page/ViewTabs.tsx'
import { PlusIcon } from '#locale/brivokUiIcons.ts'
import { CurrencySwitch } from '#workspaces/shared/analytics/controls/Switches.tsx'
import type { ChangeControls } from '#workspaces/shared/analytics/data/useControls.ts'
import { includeChosenValue, type PipelineControls } from './pipelineRules.ts'
import type { PipelineData } from './usePipelineData.ts'

type Props = {
  pipeline: PipelineData
  controls: PipelineControls
  change: ChangeControls<PipelineControls>
  onNew: () => void
}

export function PipelineToolbar({ pipeline, controls, change, onNew }: Props) {
  const { source, latestData, currency, deals, canEdit } = pipeline
  // The indicators are missing until the source has data. The tabs then get an undefined count
  // instead of a misleading zero.
  const kpis = source.data?.kpis
  // The current owner is passed along with the loaded list, so that the filter in force can still
  // be offered when the latest data no longer names that owner. If the resulting list is empty,
  // the filter is not rendered.
  const owners = includeChosenValue(latestData?.owners ?? [], controls.owner)
  // The counts have different origins. The board tab uses the open count from the indicators,
  // while the list tab counts the deals at hand, so the two can differ. The task tab adds overdue
  // and today's tasks only: with 2 overdue, 3 today and 4 upcoming it shows 5, whereas the figure
  // card shows 9.
  const tabs = (
    <div className="min-w-0">
      <ViewTabs
        label="Vistas de CRM"
        overflow="scroll"
        value={controls.view}
        onChange={(view) => change({ view })}
        items={[
          { value: 'kanban', label: 'Tablero', count: kpis?.openCount },
          { value: 'lista', label: 'Oportunidades', count: deals.length },
          { value: 'tareas', label: 'Tareas y seguimiento', count: kpis && kpis.overdueTasks + kpis.todayTasks },
          { value: 'embudo', label: 'Embudo y forecast' },
        ]}
      />
    </div>
  )

  return (
    <div className="flex flex-wrap items-center gap-x-6 gap-y-2.5 print:hidden">
      {tabs}
      <div className="flex min-w-0 grow flex-wrap items-center gap-2">
        <CurrencySwitch
          currencies={includeChosenValue(latestData?.monedas ?? [], currency)}
          value={currency}
          onChange={(chosen) => change({ currency: chosen })}
        />
        {owners.length > 0 && (
          <Select
            aria-label="Filtrar por responsable"
            value={controls.owner}
            onChange={({ target }) => change({ owner: target.value })}
            className="field h-8 w-40 @max-xl:grow rounded-compact text-compact"
          >
            <option value="">Todos los resp.</option>
            {renderOptions(owners.map((owner) => [owner, owner]))}
          </Select>
        )}
        <SearchBox
          label="Buscar en CRM"
          placeholder="Buscar oportunidad o cliente…"
          clearLabel="Limpiar búsqueda"
          value={controls.typed}
          onChange={(typed) => change({ typed })}
          className="w-40 grow"
        />
        {canEdit && (
          <ActionButton type="button" variant="dark" onClick={onNew}>
            <PlusIcon />
            Nueva oportunidad
          </ActionButton>
        )}
      </div>
    </div>
  )
}
