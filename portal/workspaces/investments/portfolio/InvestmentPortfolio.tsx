/*
 * Puts the portfolio screen together from the filters, the notices, the chosen view and the detail
 * dialog. The chosen account and currency come from `useAccountAndCurrency` and are applied to the
 * groups or entries at each render. The opened holding is local state: a table sets it through
 * `onOpen`, and closing the dialog clears it.
 */
import { useState } from 'react'
import type { PortfolioData, PortfolioPosition } from '#core/api/portfolioRecords.ts'
import { CardTitle } from '#core/ui/Card.tsx'
import { ChartLineIcon } from '#locale/brivokUiIcons.ts'
import { filterEntries, filterGroups, useAccountAndCurrency } from './accountAndCurrency.ts'
import { CurrencyGroup } from './CurrencyGroup.tsx'
import { CollectionsTable, MovementsTable } from './entryTables.tsx'
import { HoldingDialog } from './HoldingDialog.tsx'
import { PortfolioFilters } from './PortfolioFilters.tsx'
import { IconChip } from './portfolioParts.tsx'

/**
 * Replaces the whole screen, including the filters and notices.
 */
const EmptyPortfolio = () => (
  <div className="mx-auto grid max-w-md justify-items-center gap-2 py-10 text-center">
    <IconChip icon={ChartLineIcon} />
    <CardTitle as="h2">Tu cartera de inversiones</CardTitle>
    <p className="text-muted">
      Conectá o importá tus inversiones para ver tu cartera, su evolución y los próximos cobros. Podés pedírnoslo desde
      el asistente de esta sección.
    </p>
  </div>
)

type Props = {
  data: PortfolioData
  /** The view to show: `cartera`, `rendimiento`, `cobros` or `movimientos`. Any other value shows the summary. */
  view?: string
  /**
   * Disables the filters and shows all accounts and currencies.
   */
  preview?: boolean
}

export function InvestmentPortfolio({ data, view, preview = false }: Props) {
  const [choice, choose] = useAccountAndCurrency(preview)
  const [holding, setHolding] = useState<PortfolioPosition>()
  // Movements appear in their own view only, so they don't count as content for the others.
  const showsMovements = view === 'movimientos' && data.movimientos.length > 0
  // This looks at the data before filtering. A filter that matches nothing therefore leaves the
  // filters on the page, where the user can change them. The return has to stay below the hooks,
  // which React needs to run in the same order at each render.
  if (!data.grupos.length && !data.eventos.length && !showsMovements) return <EmptyPortfolio />

  function renderView() {
    // Collections and movements of all currencies share one table, while holdings get a block for
    // each currency.
    if (view === 'cobros') return <CollectionsTable entries={filterEntries(data.eventos, choice)} />
    if (view === 'movimientos') return <MovementsTable entries={filterEntries(data.movimientos, choice)} />
    return filterGroups(data, choice).map((group) => (
      <CurrencyGroup key={group.moneda} group={group} view={view} onOpen={setHolding} />
    ))
  }

  return (
    <div className="@container grid grid-cols-1 gap-3.5">
      <PortfolioFilters data={data} choice={choice} choose={choose} disabled={preview} />
      {data.avisos.map((notice) => (
        <p key={notice} role="note" className="rounded-control bg-soft px-3 py-2 text-muted text-note">
          {notice}
        </p>
      ))}
      {renderView()}
      {holding && <HoldingDialog holding={holding} onClose={() => setHolding(undefined)} />}
    </div>
  )
}
