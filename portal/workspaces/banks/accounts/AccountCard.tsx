import { joinWithDots } from '#base/text.ts'
import type { BankAccount } from '#core/api/bankRecords.ts'
import { Card, CardTitle } from '#core/ui/Card.tsx'
import { classNames } from '#core/ui/classNames.ts'
import { Pill } from '#core/ui/Pill.tsx'
import { CopyButton } from '#kit/actions/CopyButton.tsx'
import { formatCents, formatNumber } from '#locale/formatNumbers.ts'
import { formatCbuEnding } from '../../shared/figures.ts'
import { TextButton } from '../../shared/page/TextButton.tsx'
import { BankLogo } from '../BankLogo.tsx'
import { currencyLabel, formatBalance, formatFullTimestamp, formatUpdatedAt } from '../bankLabels.ts'
import { staleDays } from './accountRules.ts'
import { ShareBar } from './ShareBar.tsx'

const COPIED_MS = 1800

type Props = {
  account: BankAccount
  /** The account's balance as a percentage of all visible balances in the same currency. */
  share: number
  onOpen?: (account: BankAccount) => void
}

function balanceDateLabel(account: BankAccount) {
  if (account.saldo == null) return 'Saldo no disponible en la fuente'
  const updatedAt = formatUpdatedAt(account)
  return updatedAt ? `Actualizado ${updatedAt}` : 'Fecha del saldo no informada'
}

function AccountHolder({ account }: Pick<Props, 'account'>) {
  const { empresa, cuenta, numeroCuenta, alias, cbu } = account
  const codes = joinWithDots(alias && numeroCuenta !== cuenta && numeroCuenta, formatCbuEnding(cbu))
  return (
    <div className="text-muted text-note *:truncate">
      {empresa && <p className="font-semibold text-ink">{empresa}</p>}
      <p title={cuenta}>{cuenta}</p>
      {codes && (
        <p title={cbu ? `CBU ${cbu}` : (numeroCuenta ?? undefined)} className="figures text-caption">
          {codes}
        </p>
      )}
    </div>
  )
}

function AccountBalance({ account, share }: Props) {
  const balance = formatBalance(account.saldo, account.moneda)
  const age = staleDays(account)
  return (
    <div className="mt-auto">
      <p className="figures flex flex-wrap items-baseline justify-between gap-x-2">
        <span
          title={balance}
          className={classNames('truncate text-figure', account.saldo == null && 'font-semibold text-muted')}
        >
          {balance}
        </span>
        {share > 0 && <span className="text-muted text-note">{`${share}%`}</span>}
      </p>
      <p className="flex min-h-5.5 flex-wrap items-center gap-x-2 text-caption text-muted">
        <span title={formatFullTimestamp(account.actualizadoEn)}>{balanceDateLabel(account)}</span>
        {age && <Pill tone="warn">Hace {formatNumber(age)} d</Pill>}
      </p>
      <ShareBar share={share} className="mt-2" />
    </div>
  )
}

function AccountFooter({ account, onOpen }: Props) {
  const { cbu, alias, conectado } = account
  const connection = conectado ? 'Banco conectado' : 'Banco desconectado'
  return (
    <div className="-mb-1 flex min-h-10 flex-wrap items-center gap-x-2 border-t pt-3 text-caption text-muted">
      <span
        role="img"
        aria-label={connection}
        title={connection}
        className={classNames('size-2 rounded-full', conectado ? 'bg-ok' : 'bg-quiet')}
      />
      <span className="mr-auto">{formatNumber(account.movimientos)} movs.</span>
      {(cbu || alias) && (
        <CopyButton
          showLabel
          text={cbu || alias || ''}
          label={cbu ? 'CBU' : 'Alias'}
          title={cbu ? `Copiar CBU ${cbu}` : `Copiar alias ${alias}`}
          copiedLabel="Copiado"
          shownMs={COPIED_MS}
          className="h-7 px-2 text-caption print:hidden"
        />
      )}
      {onOpen && <TextButton onClick={() => onOpen(account)}>Ver movimientos →</TextButton>}
    </div>
  )
}

export function AccountCard(props: Props) {
  const { banco, plataforma, cuenta, moneda, ingresos, egresos } = props.account
  return (
    <Card role="group" aria-label={joinWithDots(banco, cuenta)} className="flex min-w-0 flex-col gap-3 px-4.5 py-4">
      <div className="flex items-center gap-2.5">
        <BankLogo bank={banco} platform={plataforma} />
        <CardTitle as="h2" title={banco} className="grow">
          {banco}
        </CardTitle>
        <Pill>{currencyLabel(moneda)}</Pill>
      </div>
      <AccountHolder {...props} />
      <AccountBalance {...props} />
      <dl className="grid grid-cols-2 gap-x-3 [&_dd]:whitespace-nowrap [&_dd]:font-semibold [&_dt]:text-caption [&_dt]:text-muted">
        <div>
          <dt>Ingresos</dt>
          <dd className="figures text-compact text-ok">{formatCents(ingresos, moneda)}</dd>
        </div>
        <div className="text-right">
          <dt>Egresos</dt>
          <dd className="figures text-compact">{formatCents(egresos, moneda)}</dd>
        </div>
      </dl>
      <AccountFooter {...props} />
    </Card>
  )
}
