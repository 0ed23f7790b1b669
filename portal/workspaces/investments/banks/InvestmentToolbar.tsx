/*
 * Holds the controls above the investment list: the tabs with their counts, the chip of the chosen
 * bank, the CSV button, and a second row with state and search for the positions tab. It keeps no
 * state of its own. Each choice goes through `change` to the workspace, which builds the next
 * request from it.
 */
import type { InvestmentsWorkspaceData } from '#core/api/investmentRecords.ts'
import { SearchBox } from '#kit/fields/SearchBox.tsx'
import { BuildingLibraryIcon, ChartBarIcon, ClockIcon, TableCellsIcon } from '#locale/brivokUiIcons.ts'
import { ActiveFilterChips } from '#workspaces/shared/analytics/controls/GroupFilters.tsx'
import { Toolbar, ViewSwitch } from '#workspaces/shared/analytics/controls/Switches.tsx'
import type { ChangeControls } from '#workspaces/shared/analytics/data/useControls.ts'
import type { WorkspaceSource } from '#workspaces/shared/analytics/data/useWorkspaceData.ts'
import { CsvButton } from '#workspaces/shared/analytics/record/CsvButton.tsx'
import { FilterChips } from '#workspaces/shared/page/FilterChips.tsx'
import type { InvestmentControls } from './investmentControls.ts'
import { createHistoryCsv, createPositionsCsv } from './investmentExports.ts'
import { useInvestmentTexts } from './investmentLabels.ts'

/**
 * `value` is both the tab in the controls and the end of the text key `invest.tab_…`. `list` names
 * the array in the data whose length is shown as the tab's count.
 */
const TABS = [
  { value: 'posiciones', icon: TableCellsIcon, list: 'posiciones' },
  { value: 'banco', icon: BuildingLibraryIcon, list: 'por_banco' },
  { value: 'evolucion', icon: ChartBarIcon, list: 'evolucion' },
  { value: 'historial', icon: ClockIcon, list: 'historial' },
] as const
const STATES = ['vigentes', 'vencidos', 'todas'] as const
/**
 * The tabs that can be exported. A new entry here also needs its tab in the condition around
 * `CsvButton`, which narrows `tab` to these keys.
 */
const FILES = { posiciones: createPositionsCsv, historial: createHistoryCsv }

type Props = {
  source: WorkspaceSource<InvestmentsWorkspaceData>
  controls: InvestmentControls
  change: ChangeControls<InvestmentControls>
}

/**
 * Counts the positions of the active currency for the state chips.
 */
function PositionFilters({ source: { data }, controls, change }: Props) {
  const t = useInvestmentTexts()
  // Unlike the figure cards, this does not fall back to another currency: without a summary for
  // the active one, the counts are 0.
  const summary = data?.monedas.find(({ moneda }) => moneda === data.moneda_activa)
  const [vigentes, vencidos] = [summary?.vigentes_n ?? 0, summary?.vencidos_n ?? 0]
  // With 4 active and 3 matured positions, `todas` is 7. Before any data has arrived, `counts` is
  // undefined, so the chips get no number instead of a misleading 0.
  const counts = data && { vigentes, vencidos, todas: vigentes + vencidos }
  const states = STATES.map((value) => ({ value, label: t(`invest.state_${value}`), count: counts?.[value] }))
  return (
    <Toolbar
      lead={
        <FilterChips
          label={t('invest.state')}
          chips={states}
          value={controls.state}
          onChange={(state) => change({ state })}
        />
      }
    >
      <SearchBox
        label={t('invest.search')}
        value={controls.typed}
        onChange={(typed) => change({ typed })}
        className="w-72"
      />
    </Toolbar>
  )
}

export function InvestmentToolbar(props: Props) {
  const { source, controls, change } = props
  const t = useInvestmentTexts()
  const { data } = source
  const { tab, bank } = controls
  const views = TABS.map(({ value, icon, list }) => ({
    value,
    icon,
    label: t(`invest.tab_${value}`),
    count: data?.[list].length,
  }))

  // The export is made from the loaded data, so it is disabled while that data still belongs to
  // the previous request, and also when the tab's list is empty.
  return (
    <>
      <Toolbar lead={<ViewSwitch views={views} value={tab} onChange={(chosen) => change({ tab: chosen })} />}>
        <ActiveFilterChips
          chips={[{ id: 'bank', name: bank?.nombre, platform: bank?.clave, clearLabel: t('invest.clear_bank') }]}
          onClear={() => change({ bank: undefined })}
        />
        {data && (tab === 'posiciones' || tab === 'historial') && (
          <CsvButton label="CSV" disabled={source.isPreviousData || !data[tab].length} file={() => FILES[tab](data)} />
        )}
      </Toolbar>
      {tab === 'posiciones' && <PositionFilters {...props} />}
    </>
  )
}
