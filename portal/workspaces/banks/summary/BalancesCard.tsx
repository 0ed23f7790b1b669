import { joinWithDots } from '#base/text.ts'
import type { BankAccount } from '#core/api/bankRecords.ts'
import { classNames } from '#core/ui/classNames.ts'
import { formatCbuEnding } from '../../shared/figures.ts'
import { TextButton } from '../../shared/page/TextButton.tsx'
import { TitledCard } from '../../shared/page/TitledCard.tsx'
import { accountShare, sortByBalance, staleDays } from '../accounts/accountRules.ts'
import { ShareBar } from '../accounts/ShareBar.tsx'
import { BankLogo } from '../BankLogo.tsx'
import {
  currencyLabel,
  formatAccountCount,
  formatBalance,
  formatFullTimestamp,
  formatUpdatedAt,
} from '../bankLabels.ts'

type OpenAccountProps = { onOpen?: (account: BankAccount) => void }

function BalanceRow({ account, share, onOpen }: OpenAccountProps & { account: BankAccount; share: number }) {
  const { banco, cuenta, cbu, saldo } = account
  const holder = joinWithDots(banco, account.empresa)
  return (
    <button
      type="button"
      disabled={!onOpen}
      onClick={() => onOpen?.(account)}
      className="grid w-full grid-cols-[auto_minmax(0,1fr)_auto] items-center gap-x-2.5 rounded-control px-2.5 py-1.25 text-left -outline-offset-2 transition-colors enabled:hover:bg-soft"
    >
      <BankLogo bank={banco} platform={account.plataforma} size={26} />
      <span>
        <span title={holder} className="block truncate font-semibold text-compact">
          {holder}
        </span>
        {/* Truncate the name, not the digits, which tell two accounts at the same bank apart. */}
        <span title={joinWithDots(cuenta, cbu && `CBU ${cbu}`)} className="flex gap-1 text-caption text-muted">
          <span className="truncate">{cuenta && cbu ? `${cuenta} ·` : cuenta}</span>
          <span className="shrink-0">{formatCbuEnding(cbu)}</span>
        </span>
      </span>
      <span className="figures text-right *:block">
        <span className={classNames('text-compact', saldo == null ? 'text-muted' : 'font-semibold')}>
          {formatBalance(saldo, account.moneda)}
        </span>
        <span
          title={formatFullTimestamp(account.actualizadoEn)}
          className={classNames('text-caption', staleDays(account) ? 'text-warn' : 'text-muted')}
        >
          {joinWithDots(share > 0 && `${share}%`, formatUpdatedAt(account))}
        </span>
      </span>
      <ShareBar share={share} className="col-span-2 col-start-2 mt-1 h-0.75" />
    </button>
  )
}

type Props = OpenAccountProps & { accounts: BankAccount[]; currency: string; onShowAll: () => void }

export function BalancesCard({ accounts, currency, onShowAll, onOpen }: Props) {
  const listed = sortByBalance(accounts.filter(({ moneda }) => moneda === currency))
  return (
    <TitledCard
      title="Saldos por cuenta"
      description={joinWithDots(currencyLabel(currency), formatAccountCount(listed.length))}
      action={<TextButton onClick={onShowAll}>Ver todas</TextButton>}
    >
      <ul className="mb-2 max-h-70.5 overflow-y-auto px-2 print:max-h-none">
        {listed.map((account) => (
          <li key={account.key}>
            <BalanceRow account={account} share={accountShare(account, listed)} onOpen={onOpen} />
          </li>
        ))}
      </ul>
    </TitledCard>
  )
}
