import type { InvestmentsWorkspaceData } from '#core/api/investmentRecords.ts'
import { IconButton } from '#core/ui/Button.tsx'
import { SearchBox } from '#kit/fields/SearchBox.tsx'
import { ViewTabs } from '#kit/page/ViewTabs.tsx'
import { BuildingLibraryIcon, ChartBarIcon, ClockIcon, CloseIcon, TableCellsIcon } from '#locale/brivokUiIcons.ts'
import { formatNumber } from '#locale/formatNumbers.ts'
import { Toolbar } from '#workspaces/shared/analytics/controls/Switches.tsx'
import type { Change } from '#workspaces/shared/analytics/data/useControls.ts'
import type { WorkspaceSource } from '#workspaces/shared/analytics/data/useWorkspaceData.ts'
import { CsvButton } from '#workspaces/shared/analytics/record/CsvButton.tsx'
import { Platform } from '#workspaces/shared/analytics/tables/cells.tsx'
import { FilterChips } from '#workspaces/shared/page/FilterChips.tsx'
import type { InvestmentControls } from './investmentControls.ts'
import { dailyLogFile, positionsFile } from './investmentExports.ts'
import { useInvestmentTexts } from './investmentWords.ts'

const TABS = [
  { value: 'posiciones', icon: TableCellsIcon, list: 'posiciones' },
  { value: 'banco', icon: BuildingLibraryIcon, list: 'por_banco' },
  { value: 'evolucion', icon: ChartBarIcon, list: 'evolucion' },
  { value: 'historial', icon: ClockIcon, list: 'historial' },
] as const
const STATES = ['vigentes', 'vencidos', 'todas'] as const
const FILES = { posiciones: positionsFile, historial: dailyLogFile }

type Props = {
  source: WorkspaceSource<InvestmentsWorkspaceData>
  controls: InvestmentControls
  change: Change<InvestmentControls>
}

function PositionFilters({ source: { data }, controls, change }: Props) {
  const t = useInvestmentTexts()
  const summary = data?.monedas.find(({ moneda }) => moneda === data.moneda_activa)
  const [vigentes, vencidos] = [summary?.vigentes_n ?? 0, summary?.vencidos_n ?? 0]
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
  const tabs = TABS.map(({ value, icon, list }) => ({
    value,
    icon,
    label: t(`invest.tab_${value}`),
    note: data && formatNumber(data[list].length),
  }))

  return (
    <>
      <div className="flex flex-wrap items-center gap-2">
        <div className="min-w-0 grow basis-52">
          <ViewTabs label={t('an.view')} items={tabs} value={tab} onChange={(chosen) => change({ tab: chosen })} />
        </div>
        {bank && (
          <span className="flex h-8 max-w-56 shrink-0 items-center gap-1 rounded-full border pr-1 pl-2 text-compact">
            <Platform code={bank.clave} name={bank.nombre} size={16} />
            <IconButton
              label={t('invest.clear_bank')}
              onClick={() => change({ bank: undefined })}
              className="size-6 rounded-full [&_svg]:size-3.5"
            >
              <CloseIcon />
            </IconButton>
          </span>
        )}
        {data && (tab === 'posiciones' || tab === 'historial') && (
          <CsvButton label="CSV" disabled={source.outdated || !data[tab].length} file={() => FILES[tab](data)} />
        )}
      </div>
      {tab === 'posiciones' && <PositionFilters {...props} />}
    </>
  )
}
