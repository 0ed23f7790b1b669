import type { SettlementStatus, SettlementsSummary, SettlementsWorkspaceData } from '#core/api/settlementRecords.ts'
import { CalendarDaysIcon, ChartBarIcon, TableCellsIcon } from '#locale/brivokUiIcons.ts'
import { ActiveFilterChips, PaymentCardSelect } from '#workspaces/shared/analytics/controls/GroupFilters.tsx'
import {
  addTranslatedLabels,
  buildActiveFilterChips,
  GROUP_FILTER_CHIPS,
  GROUP_VIEWS,
} from '#workspaces/shared/analytics/controls/groupChoices.ts'
import { ListSearch } from '#workspaces/shared/analytics/controls/ListSearch.tsx'
import { type StatusTab, StatusTabs } from '#workspaces/shared/analytics/controls/StatusTabs.tsx'
import { Toolbar, ViewSwitch } from '#workspaces/shared/analytics/controls/Switches.tsx'
import type { ChangeControls } from '#workspaces/shared/analytics/data/useControls.ts'
import type { SettlementsControls } from './settlementsControls.ts'
import { useSettlementsTexts } from './settlementsTexts.ts'

const VIEWS = [
  { value: 'liquidaciones', text: 'settlements.list', icon: TableCellsIcon },
  ...GROUP_VIEWS,
  { value: 'dia', text: 'settlements.by_day', icon: CalendarDaysIcon },
  { value: 'evolucion', text: 'an.trend', icon: ChartBarIcon },
] as const

type StatusFigures = Omit<StatusTab<SettlementStatus>, 'label'> & { shown: boolean }

function createStatusTabs(summary: SettlementsSummary): StatusFigures[] {
  const { puede_ver_conciliacion: seesBank, con_diferencia: unbalanced, sin_importe: withoutNet } = summary
  return [
    { value: 'todas', count: summary.liquidaciones, amount: summary.neto_liquidado, shown: true },
    { value: 'conciliadas', count: summary.conciliadas ?? 0, amount: summary.conciliadas_neto, shown: seesBank },
    { value: 'pendientes', count: summary.pendientes_banco ?? 0, amount: summary.pendientes_neto, shown: seesBank },
    { value: 'con_diferencia', count: unbalanced, shown: unbalanced > 0 },
    { value: 'sin_neto', count: withoutNet, shown: withoutNet > 0 },
  ]
}

type Props = {
  /** The widget's initial data. It contains every card, regardless of the chosen filters. */
  initialData: SettlementsWorkspaceData
  /** Undefined after an error. The tabs are then those of `initialData`, without figures. */
  summary: SettlementsSummary | undefined
  controls: SettlementsControls
  change: ChangeControls<SettlementsControls>
}

export function SettlementsToolbar({ initialData, summary, controls, change }: Props) {
  const t = useSettlementsTexts()
  // Keep the chosen tab even if its list is empty, so that the user sees which filter caused this.
  const tabs = createStatusTabs(summary ?? initialData.resumen)
    .filter(({ value, shown }) => shown || value === controls.status)
    .map(({ value, count, amount }) => ({
      value,
      label: t(`settlements.status_${value}`),
      ...(summary && { count, amount }),
    }))
  const viewSwitch = (
    <ViewSwitch views={addTranslatedLabels(VIEWS, t)} value={controls.view} onChange={(view) => change({ view })} />
  )

  return (
    <>
      <StatusTabs
        label={t('settlements.statuses')}
        tabs={tabs}
        value={controls.status}
        onChange={(status) => change({ status, view: 'liquidaciones' })}
      />
      <Toolbar lead={viewSwitch}>
        <PaymentCardSelect
          choices={initialData.por_tarjeta}
          value={controls.tarjeta}
          onChange={(tarjeta) => change({ tarjeta })}
        />
        {controls.view !== 'dia' && controls.view !== 'evolucion' && (
          <ListSearch
            label={t('settlements.search')}
            placeholder={t('settlements.search_hint')}
            value={controls.typed}
            onChange={(typed) => change({ typed })}
            className="w-76"
          />
        )}
      </Toolbar>
      <ActiveFilterChips
        chips={buildActiveFilterChips(GROUP_FILTER_CHIPS, controls, t)}
        onClear={(filter) => change({ [filter]: undefined })}
      />
    </>
  )
}
