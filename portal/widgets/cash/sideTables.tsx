// Two tables beside the projection. One lists the overdue bills, which the projection does not include. The other lists
// the accounts with whose balances the projection starts.
import type { OverdueBill, StartingAccount } from '#core/api/treasuryRecords.ts'
import { PlatformName } from '#core/platforms/PlatformBadge.tsx'
import { EmptyState } from '#kit/loading/ScreenState.tsx'
import type { Columns } from '#kit/table/columns.ts'
import { formatDate } from '#locale/formatDates.ts'
import { MISSING } from '#locale/formatNumbers.ts'
import { platformInitials } from '#locale/platformLogos.ts'
import { financeTexts } from '#locale/texts/finance.ts'
import { useTexts } from '#locale/translate.ts'
import { createValueColumn, moveColumnsToFront, ScrollableTable } from '../tables/ChartTables.tsx'
import { formatPesos } from './projectionRules.ts'

/** Below this width, the amounts are among the first columns, so that they are visible without scrolling. */
const NARROW = 560

const InstitutionName = ({ name }: { name: string }) => (
  <PlatformName name={name} size={20} fallback={platformInitials(name)} className="flex" />
)

export function OverdueTable({ bills }: { bills: OverdueBill[] }) {
  const t = useTexts(financeTexts)
  const columns: Columns<OverdueBill> = [
    {
      key: 'due',
      header: t('cash.due_date'),
      render: ({ vencimiento }) => <span className="figures text-bad">{formatDate(vencimiento)}</span>,
    },
    {
      key: 'provider',
      header: t('cash.provider'),
      truncate: 320,
      render: (bill) => <InstitutionName name={bill.plataforma_nombre} />,
    },
    {
      key: 'number',
      header: t('cash.number'),
      render: ({ numero }) => <span className="figures">{numero ?? MISSING}</span>,
    },
    createValueColumn('amount', t('cash.amount'), ({ importe }) => importe, formatPesos),
  ]
  if (!bills.length) return <EmptyState>{t('cash.no_overdue')}</EmptyState>
  const narrow = { under: NARROW, columns: moveColumnsToFront(['due', 'amount'], columns) }
  return <ScrollableTable label={t('cash.tab_overdue')} columns={columns} narrow={narrow} rows={bills} height="30rem" />
}

export function StartingAccountsTable({ accounts }: { accounts: StartingAccount[] }) {
  const t = useTexts(financeTexts)
  const columns: Columns<StartingAccount> = [
    { key: 'bank', header: t('cash.bank'), truncate: 260, render: ({ banco }) => <InstitutionName name={banco} /> },
    { key: 'account', header: t('cash.account'), truncate: 260, render: ({ cuenta }) => cuenta || MISSING },
    { key: 'date', header: t('cash.as_of'), tabular: true, render: ({ fecha }) => formatDate(fecha) },
    createValueColumn(
      'balance',
      t('cash.balance_ars'),
      ({ saldo }) => saldo,
      (saldo) =>
        saldo == null ? (
          <span className="text-warn">{t('cash.unreported')}</span>
        ) : (
          <span className={saldo < 0 ? 'text-bad' : undefined}>{formatPesos(saldo)}</span>
        ),
    ),
  ]
  if (!accounts.length) return <EmptyState>{t('f.no_balance')}</EmptyState>
  const narrow = { under: NARROW, columns: moveColumnsToFront(['bank', 'balance'], columns) }
  return (
    <ScrollableTable label={t('cash.tab_accounts')} columns={columns} narrow={narrow} rows={accounts} height="30rem" />
  )
}
