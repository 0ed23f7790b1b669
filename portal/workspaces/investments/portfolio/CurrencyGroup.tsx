/*
 * Renders the block of one currency: a header with its name, the number of holdings and the date
 * of the data, followed by the body that `view` selects. The header depends on the group alone, so
 * it is the same in each view. `onOpen` is handed down to the views that list holdings, and the
 * parent decides what opening one does.
 */
import type { PortfolioGroup, PortfolioPosition } from '#core/api/portfolioRecords.ts'
import { Pill } from '#core/ui/Pill.tsx'
import { ClockIcon } from '#locale/brivokUiIcons.ts'
import { formatDate } from '#locale/formatDates.ts'
import { PortfolioPerformance } from './PortfolioPerformance.tsx'
import { PortfolioPositionsTable } from './PortfolioPositionsTable.tsx'
import { PortfolioSummary } from './PortfolioSummary.tsx'

/**
 * A currency without an entry is shown by its code, so EUR appears as "EUR".
 */
const CURRENCY_NAMES: Record<string, string> = { ARS: 'Pesos (ARS)', USD: 'Dólares (USD)' }

type Props = { group: PortfolioGroup; view?: string; onOpen: (holding: PortfolioPosition) => void }

function CurrencyGroupView({ group, view, onOpen }: Props) {
  if (view === 'cartera') return <PortfolioPositionsTable group={group} onOpen={onOpen} />
  if (view === 'rendimiento') return <PortfolioPerformance group={group} />
  // The summary also covers an absent or unknown `view`, so a new view needs its own check above
  // this line.
  return <PortfolioSummary group={group} onOpen={onOpen} />
}

/** Shows the holdings in one currency. Amounts of different currencies are never added up. */
export function CurrencyGroup(props: Props) {
  const { moneda, posiciones, fecha } = props.group
  return (
    <div className="grid grid-cols-1 gap-3 border-t pt-4">
      <div className="flex flex-wrap items-center gap-x-2.5 gap-y-1 text-muted text-note tabular-nums">
        <h2 className="flex">
          <Pill tone="accent">{CURRENCY_NAMES[moneda] ?? moneda}</Pill>
        </h2>
        <span className="grow">{posiciones.length} posiciones</span>
        <span className="flex items-center gap-1.5">
          <ClockIcon className="size-3.5" />
          {fecha ? `Datos al ${formatDate(fecha)}` : 'Sin fecha disponible'}
        </span>
      </div>
      <CurrencyGroupView {...props} />
    </div>
  )
}
