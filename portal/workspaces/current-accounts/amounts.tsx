import { classNames } from '#core/ui/classNames.ts'
import { formatMoney, MISSING } from '#locale/formatNumbers.ts'
import type { Units } from '#locale/money.ts'

type Props = { amount: Units; currency: string }

export const Balance = ({ amount, currency }: Props) => (
  <span className={classNames('font-semibold', amount <= 0 && 'text-ok')}>{formatMoney(amount, currency)}</span>
)

export const AmountOrDash = ({ amount, currency, className }: Props & { className?: string }) =>
  amount > 0 ? (
    <span className={className}>{formatMoney(amount, currency)}</span>
  ) : (
    <span className="text-muted">{MISSING}</span>
  )
