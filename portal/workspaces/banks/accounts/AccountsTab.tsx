import type { BankAccount } from '#core/api/bankRecords.ts'
import { SearchBox } from '#kit/fields/SearchBox.tsx'
import { EmptyState } from '#kit/loading/ScreenState.tsx'
import { formatAccountCount } from '../bankLabels.ts'
import { AccountCard } from './AccountCard.tsx'
import { accountShare, searchAccounts, sortByBalance } from './accountRules.ts'

const MIN_ACCOUNTS_FOR_SEARCH = 7

type Props = {
  accounts: BankAccount[]
  search: string
  onSearch: (text: string) => void
  onOpen?: (account: BankAccount) => void
}

export function AccountsTab({ accounts, search, onSearch, onOpen }: Props) {
  if (!accounts.length) return null
  const found = sortByBalance(searchAccounts(accounts, search))
  const all = formatAccountCount(accounts.length)
  return (
    <div className="flex flex-col gap-4">
      {/* Keep the search box while it contains text. Otherwise the user could not clear it and see all accounts
          again. */}
      {(accounts.length >= MIN_ACCOUNTS_FOR_SEARCH || search) && (
        <div className="flex items-center gap-3 print:hidden">
          <SearchBox
            label="Buscar cuentas"
            placeholder="Buscar banco, empresa, moneda o cuenta…"
            clearLabel="Limpiar búsqueda"
            value={search}
            onChange={onSearch}
            className="w-90 min-w-0"
          />
          <p role="status" className="shrink-0 text-muted text-note">
            {found.length === accounts.length ? all : `${found.length} de ${all}`}
          </p>
        </div>
      )}
      {!found.length && <EmptyState>No hay cuentas que coincidan con “{search}”.</EmptyState>}
      <div className="grid @min-[39rem]:grid-cols-2 @5xl:grid-cols-3 grid-cols-1 gap-4">
        {found.map((account) => (
          <AccountCard key={account.key} account={account} share={accountShare(account, accounts)} onOpen={onOpen} />
        ))}
      </div>
    </div>
  )
}
