import { CalendarDaysIcon, ChartLineIcon, CustomersIcon, DocumentTextIcon, StoreIcon } from '#locale/brivokUiIcons.ts'
import { ListSearch } from '#workspaces/shared/analytics/controls/ListSearch.tsx'
import { Toolbar, type View, ViewSwitch } from '#workspaces/shared/analytics/controls/Switches.tsx'
import type { Change } from '#workspaces/shared/analytics/data/useControls.ts'
import { CsvButton } from '#workspaces/shared/analytics/record/CsvButton.tsx'
import { FilterChips } from '#workspaces/shared/page/FilterChips.tsx'
import type { BillsControls, BillsSource, BillsView } from './billsControls.ts'
import { type providerLabels, useBillsTexts } from './billsTexts.ts'
import { createBillsCsv } from './views/createBillsCsv.ts'

/** The filters for the status. Bills without an amount have none; the user reaches them only through their alert. */
const CHIPS = ['todas', 'impagas', 'vencidas', 'por_vencer', 'vigentes', 'pagadas', 'sin_vencimiento'] as const

export type BillsPartProps = {
  source: BillsSource
  provider: ReturnType<typeof providerLabels>
  controls: BillsControls
  change: Change<BillsControls>
}

type Props = BillsPartProps & { changeView: Change<BillsControls> }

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
  // Hide the tab for branches only if it is certain that there are none. After an error this is unknown, and the tabs
  // must not move.
  const hasNoBranch = data?.por_sucursal.length === 0
  const offered = views.filter(({ value }) => value !== 'sucursal' || value === view || !hasNoBranch)

  return (
    <>
      <Toolbar lead={<ViewSwitch views={offered} value={view} onChange={(chosen) => changeView({ view: chosen })} />}>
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
