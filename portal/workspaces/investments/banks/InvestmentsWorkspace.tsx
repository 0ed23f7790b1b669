/*
 * Joins the parts of the investments screen around one set of controls. The controls and the
 * section's filters form the request, `useWorkspaceData` turns it into `source`, and the figures,
 * toolbar and current view are drawn from that. The parts report choices through `change`, which
 * leads to a new request, so filtering and sorting go through the server.
 */
import { apiClient } from '#core/api/apiClient.ts'
import type { InvestmentsWorkspaceData } from '#core/api/investmentRecords.ts'
import { useHideSectionPeriod } from '#kit/sections/SectionFilterContext.ts'
import type { WorkspaceProps } from '#widgets/workspaceProps.ts'
import { CurrencySwitch } from '#workspaces/shared/analytics/controls/Switches.tsx'
import { useControls, useDebouncedSearch } from '#workspaces/shared/analytics/data/useControls.ts'
import { useWorkspaceData } from '#workspaces/shared/analytics/data/useWorkspaceData.ts'
import { useChartVisibility } from '#workspaces/shared/analytics/figures/useChartVisibility.ts'
import { ListCard, Overview, Workspace } from '#workspaces/shared/analytics/Workspace.tsx'
import { BankTable } from './BankTable.tsx'
import { DailyValuationsTable } from './DailyValuationsTable.tsx'
import { InvestmentFigures } from './InvestmentFigures.tsx'
import { InvestmentToolbar } from './InvestmentToolbar.tsx'
import { buildInvestmentsRequest, INITIAL_CONTROLS, investmentsResetKey, KEPT_CONTROLS } from './investmentControls.ts'
import { PositionList } from './PositionList.tsx'
import { ValuationChart } from './ValuationChart.tsx'

export function InvestmentsWorkspace({ d: payload, filtros = {}, preview }: WorkspaceProps<InvestmentsWorkspaceData>) {
  // Takes the payload's currency, so that the initial query describes the data already at hand.
  const start = { ...INITIAL_CONTROLS, currency: payload?.moneda_activa }
  const [controls, change] = useControls(start, investmentsResetKey(filtros), KEPT_CONTROLS)
  // The request uses this delayed text, while the search box shows `controls.typed` at once.
  const search = useDebouncedSearch(controls.typed, 200)
  const chart = useChartVisibility('brivok:investments:showChart')
  const { tab } = controls
  useHideSectionPeriod(tab === 'posiciones' || tab === 'banco')
  // `initialQuery` stands for the request that `payload` answers: the starting controls with an
  // empty search. It has to be built by the same function as `query`, or equal choices could look
  // like different requests.
  const source = useWorkspaceData({
    name: 'investments-workspace',
    fetch: apiClient.investmentsWorkspace,
    query: buildInvestmentsRequest(filtros, controls, search),
    initialQuery: buildInvestmentsRequest(filtros, start),
    payload,
    preview,
  })

  function renderView(data: InvestmentsWorkspaceData) {
    switch (tab) {
      case 'posiciones':
        return <PositionList data={data} controls={controls} change={change} />
      case 'banco':
        // Sets bank and tab in one change, so the positions open already filtered by that bank.
        return <BankTable data={data} onPick={(bank) => change({ bank, tab: 'posiciones' })} />
      case 'evolucion':
        return <ValuationChart data={data} {...chart} />
      case 'historial':
        return <DailyValuationsTable data={data} />
    }
  }

  // After an error, keep the currencies without their amounts, so that the user can switch back.
  const summaries = (source.data ?? payload)?.monedas ?? []
  // Passed to the switch only while `source.data` exists, which keeps old amounts off the screen
  // after an error.
  const amountOf = (code: string) => summaries.find(({ moneda }) => moneda === code)?.cartera_vigente
  // List the chosen currency even if a filter hides all its investments. With only one currency left, the switch would
  // disappear, and the user could not choose the other currency.
  const active = source.data?.moneda_activa ?? controls.currency ?? ''
  // The set removes the active currency if a summary has it already: ARS and USD with ARS active
  // stay two entries, while EUR without a summary is added as a third.
  return (
    <Workspace source={source}>
      <div className="flex empty:hidden print:hidden">
        <CurrencySwitch
          currencies={[...new Set([...summaries.map(({ moneda }) => moneda), active])]}
          amountOf={source.data && amountOf}
          value={active}
          onChange={(currency) => change({ currency })}
        />
      </div>
      <Overview source={source}>{(data) => <InvestmentFigures data={data} change={change} />}</Overview>
      <ListCard source={source} controls={<InvestmentToolbar source={source} controls={controls} change={change} />}>
        {renderView}
      </ListCard>
    </Workspace>
  )
}
