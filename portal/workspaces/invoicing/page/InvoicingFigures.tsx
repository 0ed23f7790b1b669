import type { ReactNode } from 'react'
import type { InvoiceState } from '#core/api/invoicing/invoiceRecords.ts'
import type { CurrencyBalance, InvoicingOverview } from '#core/api/invoicing/listRecords.ts'
import { Skeleton } from '#kit/loading/skeletonShapes.tsx'
import { StatTile } from '#kit/page/StatTile.tsx'
import { TileRow } from '#kit/page/TileRow.tsx'
import { AlertCircleIcon, CheckIcon, ClockIcon, WalletIcon } from '#locale/brivokUiIcons.ts'
import { formatDate } from '#locale/formatDates.ts'
import { formatNumber } from '#locale/formatNumbers.ts'
import type { Cents } from '#locale/money.ts'
import { TileButton } from '../../shared/page/TileButton.tsx'
import { pluralize } from '../../shared/pluralize.ts'
import { collectedPercent, formatAmount } from '../invoice/amounts.ts'
import { countInvoicesInState } from '../invoice/states.ts'

type Props = {
  overview: InvoicingOverview
  balance: CurrencyBalance
  onState: (state: InvoiceState) => void
  /** Opens the tab with the debts by age. */
  onPending: () => void
}

function PendingTile({ balance: { pendingCents, currency }, onPending }: Pick<Props, 'balance' | 'onPending'>) {
  const owed = pendingCents > 0
  return (
    <TileButton
      label="Pendiente de cobro"
      value={formatAmount(pendingCents, currency)}
      detail={owed ? 'Tocá para ver antigüedad' : 'Todo cobrado'}
      tone={owed ? 'amber' : 'neutral'}
      icon={ClockIcon}
      onClick={onPending}
    />
  )
}

function AttentionTile({ overview: { states }, onState }: Pick<Props, 'overview' | 'onState'>) {
  const drafts = countInvoicesInState(states, 'draft')
  const rejected = countInvoicesInState(states, 'rejected')
  const attention = rejected + countInvoicesInState(states, 'review')
  return attention ? (
    <TileButton
      label="Con aviso / Revisión"
      value={formatNumber(attention)}
      detail={`${pluralize(drafts, 'borrador', 'borradores')} · Tocá para revisar`}
      tone="red"
      icon={AlertCircleIcon}
      onClick={() => onState(rejected ? 'rejected' : 'review')}
    />
  ) : (
    <TileButton
      label="Borradores"
      value={formatNumber(drafts)}
      detail="Tocá para ver borradores"
      tone="violet"
      icon={AlertCircleIcon}
      onClick={() => onState('draft')}
    />
  )
}

const PesoAmount = ({ cents, children }: { cents: Cents; children: ReactNode }) => (
  <span>
    {children} <span className="figures font-semibold text-ink">{formatAmount(cents, 'ARS')}</span>
  </span>
)

export function InvoicingFigures(props: Props) {
  const { currency, billedCents, collectedCents } = props.balance
  const { monotributo } = props.overview
  const share = collectedPercent(props.balance)
  return (
    <section aria-label="Resumen" className="grid gap-2.5">
      <TileRow>
        <StatTile
          label={`Facturado · ${currency}`}
          value={formatAmount(billedCents, currency)}
          detail="Total emitido"
          tone="blue"
          icon={WalletIcon}
        />
        <StatTile
          label="Cobrado y retenido"
          value={formatAmount(collectedCents, currency)}
          detail={billedCents > 0 ? `${share}% del total` : 'Sin cobros registrados'}
          tone="green"
          icon={CheckIcon}
        />
        <PendingTile {...props} />
        <AttentionTile {...props} />
      </TileRow>
      {monotributo && (
        <p className="flex flex-wrap gap-x-5 gap-y-0.5 px-1 text-muted text-note">
          <span className="mr-auto">
            Monotributo · {formatDate(monotributo.fromDate)} al {formatDate(monotributo.toDate)} (
            {formatNumber(monotributo.vouchers12Months)} comp.)
          </span>
          <PesoAmount cents={monotributo.last12MonthsCents}>Últimos 12 meses:</PesoAmount>
          <PesoAmount cents={monotributo.currentMonthCents}>Este mes:</PesoAmount>
        </p>
      )}
    </section>
  )
}

/** A placeholder that is as high as the tiles, so that the list below does not move. */
export const InvoicingFiguresSkeleton = () => (
  <Skeleton label="Cargando saldos…">
    <TileRow>
      {[0, 1, 2, 3].map((index) => (
        <div key={index} className="h-26 low:h-20 rounded-card bg-ink/5" />
      ))}
    </TileRow>
  </Skeleton>
)
