/*
 * Renders the controls above the checks: the view switch, chips for filters chosen in a table, and
 * the filter row below them. Two extras depend on the view: the list offers a CSV export and the
 * agenda offers month buttons. The component keeps no state. Every choice goes out through change,
 * changeView or onMonth and comes back as props.
 */
import type { CheckRecord, ChecksWorkspaceData } from '#core/api/checkRecords.ts'
import { ActionButton } from '#core/ui/Button.tsx'
import {
  BuildingLibraryIcon,
  CalendarDaysIcon,
  ChartBarIcon,
  CheckCircleIcon,
  ChevronLeftIcon,
  ChevronRightIcon,
  TableCellsIcon,
} from '#locale/brivokUiIcons.ts'
import { addMonths } from '#locale/calendar.ts'
import { monthLabel } from '#locale/months.ts'
import { ActiveFilterChips } from '#workspaces/shared/analytics/controls/GroupFilters.tsx'
import { Toolbar, ViewSwitch } from '#workspaces/shared/analytics/controls/Switches.tsx'
import type { WorkspaceSource } from '#workspaces/shared/analytics/data/useWorkspaceData.ts'
import { CsvButton } from '#workspaces/shared/analytics/record/CsvButton.tsx'
import { createCheckListCsv } from './check/checkExports.ts'
import type { ControlProps } from './checkControls.ts'
import { useCheckTexts } from './checkLabels.ts'
import { CheckFilters } from './list/CheckFilters.tsx'

type MonthProps = { month: string; onMonth: (month: string) => void }

/** Buttons to change the month. The calendar has its own buttons, but they disappear if a month fails to load. */
function MonthButtons({ month, onMonth }: MonthProps) {
  const t = useCheckTexts()
  return (
    <>
      <span className="px-1 font-semibold capitalize">{monthLabel(month)}</span>
      <ActionButton type="button" onClick={() => onMonth(addMonths(month, -1))}>
        <ChevronLeftIcon />
        {t('chk.previous')}
      </ActionButton>
      <ActionButton type="button" onClick={() => onMonth(addMonths(month, 1))}>
        {t('chk.next')}
        <ChevronRightIcon />
      </ActionButton>
    </>
  )
}

/**
 * changeView takes the same argument as change but is a separate callback, used here only by the
 * view switch.
 */
type Props = ControlProps &
  MonthProps & {
    source: WorkspaceSource<ChecksWorkspaceData, CheckRecord>
    changeView: ControlProps['change']
  }

/**
 * The rest object agenda holds exactly month and onMonth, ready to be spread into MonthButtons.
 */
export function ChecksToolbar({ source, controls, change, changeView, ...agenda }: Props) {
  const t = useCheckTexts()
  const { data } = source
  const { view, bank, reported } = controls
  // Counts are undefined until data arrives, and the agenda has none. `as const` keeps each value
  // a literal, so the label key built from it is checked against the known texts. A new view
  // therefore also needs a text named chk.view_ plus its value.
  const views = (
    [
      { value: 'cheques', icon: TableCellsIcon, count: data?.total_filas },
      { value: 'banco', icon: BuildingLibraryIcon, count: data?.por_banco.length },
      { value: 'estado', icon: CheckCircleIcon, count: data?.por_estado.length },
      { value: 'mensual', icon: ChartBarIcon, count: data?.por_mes.length },
      { value: 'agenda', icon: CalendarDaysIcon },
    ] as const
  ).map((each) => ({ ...each, label: t(`chk.view_${each.value}`) }))

  // The chip ids must equal the names of the controls, because clearing a chip sets the control
  // with that name to undefined. The export is disabled while the rows belong to an earlier
  // request or there are none, since it would not match the chosen filters. On a click it loads
  // all rows through fetchAll, not just those on screen.
  return (
    <>
      <Toolbar lead={<ViewSwitch views={views} value={view} onChange={(chosen) => changeView({ view: chosen })} />}>
        <ActiveFilterChips
          chips={[
            { id: 'bank', name: bank?.nombre, platform: bank?.clave, clearLabel: t('chk.clear_bank') },
            { id: 'reported', name: reported, clearLabel: t('chk.clear_status') },
          ]}
          onClear={(filter) => change({ [filter]: undefined })}
        />
        {view === 'cheques' && (
          <CsvButton
            label="CSV"
            disabled={source.isPreviousData || !source.rows.length}
            file={async () => createCheckListCsv(await source.fetchAll(), data?.hoy, t)}
          />
        )}
        {view === 'agenda' && <MonthButtons {...agenda} />}
      </Toolbar>
      <CheckFilters data={data} controls={controls} change={change} />
    </>
  )
}
