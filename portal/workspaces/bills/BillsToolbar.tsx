import { CalendarDaysIcon, ChartLineIcon, CustomersIcon, DocumentTextIcon, StoreIcon } from '#locale/brivokUiIcons.ts'
import { ListSearch } from '#workspaces/shared/analytics/controls/ListSearch.tsx'
import { Toolbar, type View, ViewSwitch } from '#workspaces/shared/analytics/controls/Switches.tsx'
import type { ChangeControls } from '#workspaces/shared/analytics/data/useControls.ts'
import { CsvButton } from '#workspaces/shared/analytics/record/CsvButton.tsx'
import { FilterChips } from '#workspaces/shared/page/FilterChips.tsx'
import type { BillsControls, BillsSource, BillsView } from './billsControls.ts'
import { type providerLabels, useBillsTexts } from './billsTexts.ts'
import { createBillsCsv } from './views/createBillsCsv.ts'

/** The status filters. Bills without an amount have no filter here: the user finds them by clicking their alert. */
const CHIPS = ['todas', 'impagas', 'vencidas', 'por_vencer', 'vigentes', 'pagadas', 'sin_vencimiento'] as const

export type BillsPartProps = {
  source: BillsSource
  provider: ReturnType<typeof providerLabels>
  controls: BillsControls
  change: ChangeControls<BillsControls>
}

type Props = BillsPartProps & { changeView: ChangeControls<BillsControls> }

export function BillsToolbar({ source, provider, controls, change, changeView }: Props) {
  const t = useBillsTexts()
  const { data, isPreviousData, fetchAll } = source
  const { view, status, typed } = controls
  const views: Array<View<BillsView>> = [
    { value: 'facturas', label: t('bills.list'), icon: DocumentTextIcon },
    { value: 'agenda', label: t('bills.agenda'), icon: CalendarDaysIcon },
    { value: 'proveedor', label: provider.viewLabel, icon: CustomersIcon },
    { value: 'sucursal', label: t('bills.by_branch'), icon: StoreIcon },
    { value: 'evolucion', label: t('bills.trend'), icon: ChartLineIcon },
  ]
  // Hide the branches tab only if the response contains no branches. After an error there is no response: keep the tab,
  // so that the other tabs do not move.
  const hasNoBranch = data?.por_sucursal.length === 0
  const visibleViews = views.filter(({ value }) => value !== 'sucursal' || value === view || !hasNoBranch)

  return (
    <>
      <Toolbar
        lead={<ViewSwitch views={visibleViews} value={view} onChange={(chosen) => changeView({ view: chosen })} />}
      >
        {data && (
          <CsvButton label="CSV" disabled={isPreviousData} file={() => createBillsCsv(view, data, fetchAll, t)} />
        )}
      </Toolbar>
      {view === 'facturas' && (
        <Toolbar
          lead={
            <FilterChips
              label={t('bills.state')}
              chips={CHIPS.map((value) => ({ value, label: t(`bills.status_${value}`) }))}
              value={status}
              onChange={(chosen) => change({ status: chosen })}
            />
          }
        >
          <ListSearch
            label={t('bills.search')}
            value={typed}
            onChange={(text) => change({ typed: text })}
            className="w-68"
          />
        </Toolbar>
      )}
    </>
  )
}
