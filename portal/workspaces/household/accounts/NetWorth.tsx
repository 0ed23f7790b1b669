/*
 * Shows one net worth tile per currency and, below them, the list of accounts. The totals arrive
 * already calculated in `netWorthByCurrency`, and amounts in different currencies are not added
 * together here. With `writes`, the user can also add an account through `AccountForm` and delete
 * one from its row.
 */
import { apiClient } from '#core/api/apiClient.ts'
import type { PersonalAccount } from '#core/api/personalFinanceRecords.ts'
import { Pill } from '#core/ui/Pill.tsx'
import { EmptyState } from '#kit/loading/ScreenState.tsx'
import { StatTile } from '#kit/page/StatTile.tsx'
import { WalletIcon } from '#locale/brivokUiIcons.ts'
import { PlainList } from '#workspaces/shared/page/PlainList.tsx'
import { TitledCard } from '#workspaces/shared/page/TitledCard.tsx'
import type { Writes } from '#workspaces/shared/page/useWrites.ts'
import { DeleteButton } from '../forms/DeleteButton.tsx'
import { OpenFormButton, useInlineForm } from '../forms/InlineForm.tsx'
import { ACCOUNT_KINDS, formatAmount } from '../householdLabels.ts'
import type { ViewProps } from '../useHouseholdData.ts'
import { AccountForm } from './AccountForm.tsx'

/**
 * A row of the account list. Without `writes` it has no delete button. A kind that has no label is
 * shown as it is stored.
 */
function AccountLine({ account, writes }: { account: PersonalAccount; writes?: Writes }) {
  const { id, name, kind, balanceCents, currency } = account
  // A debt is owed even if the user typed its amount without a minus sign.
  const isDebt = kind === 'deuda' || balanceCents < 0
  // The minus sign is added here and the amount is formatted without its own, so that it never
  // appears twice. A debt stored as 150000 or as -150000 therefore reads the same. A bank account
  // at -5000 also gets the minus sign and the red text, but its pill stays neutral, because the
  // pill depends on `kind` alone.
  return (
    <li className="flex items-center gap-3 py-3">
      <div className="flex min-w-0 flex-1 flex-wrap items-center gap-x-1.5 gap-y-1">
        <span className="wrap-anywhere mr-1 @max-xl:basis-full font-semibold">{name}</span>
        <Pill tone={kind === 'deuda' ? 'bad' : 'neutral'}>{ACCOUNT_KINDS[kind] ?? kind}</Pill>
        <Pill>{currency}</Pill>
      </div>
      <span className={`figures font-semibold ${isDebt ? 'text-bad' : ''}`}>
        {`${isDebt ? '-' : ''}${formatAmount(Math.abs(balanceCents), currency)}`}
      </span>
      {writes && (
        <DeleteButton
          writes={writes}
          label="Eliminar cuenta"
          recordName={name}
          remove={() => apiClient.pfDeleteAccount(id)}
          errorText="No pudimos eliminar la cuenta."
        />
      )}
    </li>
  )
}

/**
 * Missing `writes` means read-only: the opening button, the form and the delete buttons are all
 * left out. A net worth of exactly 0 counts as positive and gets the green tone, while one cent
 * below gives amber.
 */
export function NetWorth({ data: { accounts, netWorthByCurrency }, writes }: ViewProps) {
  // Held here because the button in the card's header and the form in its body share it.
  const form = useInlineForm()
  return (
    <>
      <div className="grid grid-cols-[repeat(auto-fit,minmax(16rem,1fr))] @3xl:gap-4.5 gap-3.5 empty:hidden">
        {netWorthByCurrency.map(({ currency, netCents, assetsCents, debtsCents }) => (
          <StatTile
            key={currency}
            label={`Patrimonio neto · ${currency}`}
            value={formatAmount(netCents, currency)}
            detail={`Activos: ${formatAmount(assetsCents, currency)} · Deudas: ${formatAmount(debtsCents, currency)}`}
            tone={netCents >= 0 ? 'green' : 'amber'}
            icon={WalletIcon}
          />
        ))}
      </div>
      <TitledCard
        title="Cuentas, ahorros, inversiones y deudas"
        description="Separados estrictamente por moneda"
        action={writes && <OpenFormButton form={form}>Agregar cuenta</OpenFormButton>}
      >
        {writes && <AccountForm form={form} writes={writes} />}
        {accounts.length ? (
          <PlainList>
            {accounts.map((account) => (
              <AccountLine key={account.id} account={account} writes={writes} />
            ))}
          </PlainList>
        ) : (
          <EmptyState>
            Agregá tus cuentas, ahorros, inversiones o deudas para seguir tu patrimonio por moneda.
          </EmptyState>
        )}
      </TitledCard>
    </>
  )
}
