import { classNames } from '#core/ui/classNames.ts'
import { currencySign, formatTypedCents } from '#locale/formatNumbers.ts'
import { fieldTexts } from '#locale/texts/fields.ts'
import { useTexts } from '#locale/translate.ts'
import { ReadInput, type ReadProps } from './ReadInput.tsx'
import { type AmountRules, readTypedAmount, type TypedAmount } from './typedAmount.ts'

type Props = Omit<ReadProps<TypedAmount>, 'inputMode'> &
  AmountRules & {
    /** Its sign stands before the amount. */
    currency?: string
  }

const writeAmount = (amount: TypedAmount) =>
  amount === 'invalid' ? undefined : typeof amount === 'number' ? formatTypedCents(amount) : ''

/** Money in cents. Its form is not sent while the amount is `'invalid'`, nor while it is `required` and empty. */
export function AmountInput({ allowZero, allowNegative, currency, className, ...props }: Props) {
  const t = useTexts(fieldTexts)
  const sign = currency && currencySign(currency)
  return (
    <ReadInput
      {...props}
      read={(text) => readTypedAmount(sign ? text.replace(sign, () => '$') : text, { allowZero, allowNegative }, t)}
      write={writeAmount}
      again={t('amount.again')}
      // The decimal keypad of some phones has no minus.
      inputMode={allowNegative ? 'text' : 'decimal'}
      className={classNames(sign && (sign.length > 1 ? 'pl-11' : 'pl-7'), className)}
      before={
        sign && (
          <span className="pointer-events-none absolute inset-y-0 left-3 flex items-center text-muted text-note peer-disabled:opacity-40">
            {sign}
          </span>
        )
      }
    />
  )
}
