import { useQuery } from '@tanstack/react-query'
import type { InvoiceState } from '#core/api/invoicing/invoiceRecords.ts'
import type { CurrencyBalance, InvoicingOverview } from '#core/api/invoicing/listRecords.ts'
import type { InvoicingSetup } from '#core/api/invoicing/setupRecords.ts'
import { Button } from '#core/ui/Button.tsx'
import { ErrorBoundary } from '#kit/loading/ErrorBoundary.tsx'
import { TableSkeleton } from '#kit/loading/TableSkeleton.tsx'
import { ProgressBar } from '#kit/page/ProgressBar.tsx'
import { StatTile } from '#kit/page/StatTile.tsx'
import { CheckIcon, ClockIcon, WalletIcon } from '#locale/brivokUiIcons.ts'
import { formatNumber } from '#locale/formatNumbers.ts'
import type { Cents } from '#locale/money.ts'
import { collectedPercent, formatAmount } from '../invoice/amounts.ts'
import { INVOICE_COUNT_LABELS } from '../invoice/states.ts'
import { FetchError } from '../parts/FetchError.tsx'
import { FLAT_TILE } from '../parts/LabeledAmount.tsx'
import { overviewQuery } from '../parts/overviewQuery.ts'
import { WorkspaceCard } from '../parts/WorkspaceCard.tsx'
import { CollectionsPanel } from './CollectionsPanel.tsx'
import { agingQuery } from './queries.ts'

type Props = { setup: InvoicingSetup; onState: (state: InvoiceState) => void }

const MIN_BAR_PERCENT = 2

function BalanceCard({ balance }: { balance: CurrencyBalance }) {
  const { currency, billedCents, collectedCents, pendingCents } = balance
  const percent = collectedPercent(balance)
  const tileProps = (cents: Cents) => ({ value: formatAmount(cents, currency), className: FLAT_TILE })
  return (
    <WorkspaceCard
      title={`Saldos · ${currency}`}
      action={<span className="figures text-muted text-note">{`${percent}% cobrado`}</span>}
    >
      <div className="grid @xl:grid-cols-3 grid-cols-1 gap-2">
        <StatTile {...tileProps(billedCents)} label="Facturado" tone="blue" icon={WalletIcon} />
        <StatTile {...tileProps(collectedCents)} label="Cobrado y retenido" tone="green" icon={CheckIcon} />
        <StatTile
          {...tileProps(pendingCents)}
          label="Pendiente"
          tone={pendingCents > 0 ? 'amber' : 'neutral'}
          icon={ClockIcon}
        />
      </div>
      {billedCents > 0 && (
        <ProgressBar
          label={`Cobrado en ${currency}`}
          tone="ok"
          done={Math.max(MIN_BAR_PERCENT, percent)}
          valueText={`${percent}%`}
        />
      )}
    </WorkspaceCard>
  )
}

function BalancesAndStateCounts({
  overview: { balances, states },
  onState,
}: { overview: InvoicingOverview } & Pick<Props, 'onState'>) {
  return (
    <>
      <div className="grid grid-cols-[repeat(auto-fit,minmax(min(100%,40rem),1fr))] gap-3.5">
        {balances.map((balance) => (
          <BalanceCard key={balance.currency} balance={balance} />
        ))}
        {!balances.length && (
          <WorkspaceCard title="Cobros y saldos">
            <p className="text-muted">Los saldos aparecen cuando emitís y registrás los cobros de tus facturas.</p>
          </WorkspaceCard>
        )}
      </div>
      {states.length > 0 && (
        <WorkspaceCard title="Comprobantes por estado">
          <div className="flex flex-wrap gap-2">
            {states.map(({ state, count }) => (
              <Button key={state} onClick={() => onState(state)} className="grow justify-between print:flex">
                <span className="text-muted">{INVOICE_COUNT_LABELS[state] ?? state}</span>{' '}
                <span className="figures font-bold">{formatNumber(count)}</span>
              </Button>
            ))}
          </div>
        </WorkspaceCard>
      )}
    </>
  )
}

export function OverviewTab({ setup, onState }: Props) {
  const overview = useQuery(overviewQuery)
  const aging = useQuery(agingQuery)
  return (
    <>
      <ErrorBoundary>
        {overview.data && <BalancesAndStateCounts overview={overview.data} onState={onState} />}
      </ErrorBoundary>
      {overview.isPending && (
        <TableSkeleton label="Cargando saldos…" rows={4} cols={4} compact className="rounded-card" />
      )}
      {overview.error && (
        <WorkspaceCard title="No pudimos cargar los saldos">
          <FetchError query={overview} />
        </WorkspaceCard>
      )}
      <CollectionsPanel setup={setup} aging={aging} />
    </>
  )
}
