import type { Figure } from '#core/api/analyticRecords.ts'
import type { SaleStatus, SalesSummary, SalesWorkspaceData } from '#core/api/cardSaleRecords.ts'
import { ChartBarIcon, InstallmentsIcon, TableCellsIcon } from '#locale/brivokUiIcons.ts'
import {
  ActiveFilterChips,
  GroupFilterSelect,
  PaymentCardSelect,
} from '#workspaces/shared/analytics/controls/GroupFilters.tsx'
import {
  addTranslatedLabels,
  buildActiveFilterChips,
  GROUP_FILTER_CHIPS,
  GROUP_VIEWS,
} from '#workspaces/shared/analytics/controls/groupChoices.ts'
import { ListSearch } from '#workspaces/shared/analytics/controls/ListSearch.tsx'
import { StatusTabs } from '#workspaces/shared/analytics/controls/StatusTabs.tsx'
import { Toolbar, ViewSwitch } from '#workspaces/shared/analytics/controls/Switches.tsx'
import type { ChangeControls } from '#workspaces/shared/analytics/data/useControls.ts'
import type { SalesControls } from './salesControls.ts'
import { useSalesTexts } from './salesTexts.ts'

const VIEWS = [
  { value: 'operaciones', text: 'sales.list', icon: TableCellsIcon },
  { value: 'cuotas', text: 'sales.by_plan', icon: InstallmentsIcon },
  ...GROUP_VIEWS,
  { value: 'evolucion', text: 'an.trend', icon: ChartBarIcon },
] as const

const [STORE, CARD, PLATFORM] = GROUP_FILTER_CHIPS
const SALES_FILTER_CHIPS = [
  STORE,
  CARD,
  { id: 'cuotas', text: 'sales.plan', icon: InstallmentsIcon },
  PLATFORM,
] as const

type StatusFigures = { value: SaleStatus; count?: number; amount?: Figure; always?: true }

const createStatusTabs = (summary: Partial<SalesSummary> = {}): StatusFigures[] => [
  { value: 'todas', count: summary.operaciones, amount: summary.bruto_vendido, always: true },
  { value: 'en_cuotas', count: summary.en_cuotas_operaciones, amount: summary.en_cuotas_bruto, always: true },
  { value: 'contado', count: summary.contado_operaciones, amount: summary.contado_bruto },
  { value: 'sin_liquidar', count: summary.sin_liquidar_operaciones, amount: summary.sin_liquidar_bruto },
  { value: 'devoluciones', count: summary.devoluciones_operaciones, amount: summary.devoluciones_bruto },
  { value: 'sin_importe', count: summary.sin_importe },
]

type Props = {
  /** The widget's initial data. It contains every card and plan, regardless of the chosen filters. */
  initialData: SalesWorkspaceData
  /** Undefined after an error. The tabs then have no figures. */
  summary: SalesSummary | undefined
  controls: SalesControls
  change: ChangeControls<SalesControls>
}

export function SalesToolbar({ initialData, summary, controls, change }: Props) {
  const t = useSalesTexts()
  const { view, status, typed } = controls
  // Keep the chosen tab even if its list is empty, so that the user sees which filter caused this.
  const tabs = createStatusTabs(summary)
    .filter(({ value, count, always }) => always || value === status || count !== 0)
    .map((tab) => ({ ...tab, label: t(`sales.status_${tab.value}`) }))
  const views = addTranslatedLabels(VIEWS, t)

  return (
    <>
      <StatusTabs
        label={t('sales.statuses')}
        tabs={tabs}
        value={status}
        onChange={(chosen) => change({ status: chosen, view: 'operaciones' })}
      />
      <Toolbar lead={<ViewSwitch views={views} value={view} onChange={(chosen) => change({ view: chosen })} />}>
        <PaymentCardSelect
          choices={initialData.por_tarjeta}
          value={controls.tarjeta}
          onChange={(tarjeta) => change({ tarjeta })}
        />
        <GroupFilterSelect
          label={t('sales.plan_filter')}
          all={t('sales.all_plans')}
          choices={initialData.por_cuotas}
          value={controls.cuotas}
          onChange={(cuotas) => change({ cuotas })}
        />
        {view !== 'evolucion' && view !== 'cuotas' && (
          <ListSearch
            label={t('sales.search')}
            placeholder={t('sales.search_hint')}
            value={typed}
            onChange={(text) => change({ typed: text })}
            className="w-68"
          />
        )}
      </Toolbar>
      <ActiveFilterChips
        chips={buildActiveFilterChips(SALES_FILTER_CHIPS, controls, t)}
        onClear={(filter) => change({ [filter]: undefined })}
      />
    </>
  )
}
