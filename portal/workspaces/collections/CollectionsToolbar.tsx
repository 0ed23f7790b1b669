import { type CollectionsWorkspaceData, PAYOUT_FILTERS, type PayoutRow } from '#core/api/collectionRecords.ts'
import {
  CalendarDaysIcon,
  ChartLineIcon,
  CollectionsIcon,
  CreditCardIcon,
  GlobeAltIcon,
  StoreIcon,
} from '#locale/brivokUiIcons.ts'
import { formatDate } from '#locale/formatDates.ts'
import { longMonthLabel } from '#locale/months.ts'
import { ActiveFilterChips } from '#workspaces/shared/analytics/controls/GroupFilters.tsx'
import { ListSearch } from '#workspaces/shared/analytics/controls/ListSearch.tsx'
import { Toolbar, ViewSwitch } from '#workspaces/shared/analytics/controls/Switches.tsx'
import type { ChangeControls } from '#workspaces/shared/analytics/data/useControls.ts'
import type { WorkspaceSource } from '#workspaces/shared/analytics/data/useWorkspaceData.ts'
import { CsvButton } from '#workspaces/shared/analytics/record/CsvButton.tsx'
import { FilterChips } from '#workspaces/shared/page/FilterChips.tsx'
import type { CollectionsControls } from './collectionsControls.ts'
import { useCollectionsTexts } from './collectionsTexts.ts'
import { createCollectionsCsv } from './createCollectionsCsv.ts'

const VIEWS = [
  { value: 'calendario', icon: CalendarDaysIcon },
  { value: 'acreditaciones', icon: CollectionsIcon },
  { value: 'plataforma', icon: GlobeAltIcon },
  { value: 'sucursal', icon: StoreIcon },
  { value: 'tarjeta', icon: CreditCardIcon },
  { value: 'evolucion', icon: ChartLineIcon },
] as const

/**
 * If the six views do not fit on one line, places them in rows of three or two, so that no view is alone in the last
 * row.
 */
const EVEN_ROWS = '@max-4xl:grow @max-4xl:*:grid @max-4xl:*:w-full @max-xl:*:grid-cols-2 @max-4xl:*:grid-cols-3'

type Props = {
  source: WorkspaceSource<CollectionsWorkspaceData, PayoutRow>
  controls: CollectionsControls
  change: ChangeControls<CollectionsControls>
  changeView: ChangeControls<CollectionsControls>
}

export function CollectionsToolbar({
  source: { data, isPreviousData, fetchAll },
  controls,
  change,
  changeView,
}: Props) {
  const t = useCollectionsTexts()
  const { view, month, day } = controls
  // The month chosen in the calendar filters every view, but only the calendar shows it. In other views, show it as a
  // chip.
  const isMonthHidden = !day && (view !== 'calendario' || !data)
  const views = VIEWS.map((each) => ({ ...each, label: t(`collections.view_${each.value}`) }))
  const filters = PAYOUT_FILTERS.map((value) => ({ value, label: t(`collections.filter_${value}`) }))

  return (
    <>
      <Toolbar
        lead={
          <div className={EVEN_ROWS}>
            <ViewSwitch views={views} value={view} onChange={(next) => changeView({ view: next })} />
          </div>
        }
      >
        {data && (
          <CsvButton label="CSV" disabled={isPreviousData} file={() => createCollectionsCsv(view, data, fetchAll, t)} />
        )}
      </Toolbar>
      {view === 'acreditaciones' && (
        <Toolbar
          lead={
            <FilterChips
              label={t('collections.status')}
              chips={filters}
              value={controls.status}
              onChange={(status) => change({ status })}
            />
          }
        >
          <ListSearch
            label={t('collections.search')}
            placeholder={t('collections.search_hint')}
            value={controls.typed}
            onChange={(typed) => change({ typed })}
            className="w-76"
          />
        </Toolbar>
      )}
      <ActiveFilterChips
        lead={t('collections.drills')}
        chips={[
          { id: 'month', icon: CalendarDaysIcon, name: month && isMonthHidden ? longMonthLabel(month) : undefined },
          { id: 'day', icon: CalendarDaysIcon, name: day && formatDate(day) },
          { id: 'plataforma', icon: GlobeAltIcon, name: controls.plataforma?.nombre },
          { id: 'sucursal', icon: StoreIcon, name: controls.sucursal?.nombre },
          { id: 'tarjeta', icon: CreditCardIcon, name: controls.tarjeta?.nombre },
        ]}
        onClear={(id) => change({ [id]: undefined })}
      />
    </>
  )
}
