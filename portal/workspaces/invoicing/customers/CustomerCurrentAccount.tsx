import type { CustomerBalance } from '#core/api/invoicing/customerRecords.ts'
import { EmptyState } from '#kit/loading/ScreenState.tsx'
import { ProgressBar } from '#kit/page/ProgressBar.tsx'
import { collectedPercent } from '../invoice/amounts.ts'
import { LabeledAmount } from '../parts/LabeledAmount.tsx'
import { WorkspaceCard } from '../parts/WorkspaceCard.tsx'
import { formatBalance } from './customerSheet.ts'

function CustomerBalanceBlock({ balance }: { balance: CustomerBalance }) {
  const { currency, billedCents, collectedCents, pendingCents } = balance
  const percent = collectedPercent(balance)
  return (
    <div className="grid gap-2 not-first:border-t pt-1 not-first:pt-4 pb-1">
      <dl className="grid @lg:grid-cols-3 grid-cols-1 gap-2">
        <LabeledAmount label={`Facturado · ${currency}`} amount={formatBalance(billedCents, currency)} />
        <LabeledAmount label={`Cobrado y retenido · ${currency}`} amount={formatBalance(collectedCents, currency)} />
        <LabeledAmount label={`Saldo pendiente · ${currency}`} amount={formatBalance(pendingCents, currency)} />
      </dl>
      {(billedCents ?? 0) > 0 && (
        <>
          <p className="flex justify-between text-muted text-note">
            Avance de cobranza <span className="figures">{`${percent}%`}</span>
          </p>
          <ProgressBar label={`Avance de cobranza en ${currency}`} tone="ok" done={percent} />
        </>
      )}
    </div>
  )
}

export const CustomerCurrentAccount = ({ balances }: { balances: CustomerBalance[] }) => (
  <WorkspaceCard
    title="Cuenta corriente en BRIVOK"
    description="Facturas, notas y cobros registrados en BRIVOK. Los comprobantes históricos de ARCA se consultan en Comprobantes."
  >
    {balances.map((balance) => (
      <CustomerBalanceBlock key={balance.currency} balance={balance} />
    ))}
    {!balances.length && <EmptyState>Aún no hay movimientos de cuenta corriente en BRIVOK.</EmptyState>}
  </WorkspaceCard>
)
