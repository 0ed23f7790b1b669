import { classNames } from '#core/ui/classNames.ts'
import { currencySymbol, formatCentsForInput } from '#locale/formatNumbers.ts'
import { fieldTexts } from '#locale/texts/fields.ts'
import { useTexts } from '#locale/translate.ts'
import { ParsedInput, type ParsedInputProps } from './ParsedInput.tsx'
import { type AmountRules, parseTypedAmount, type TypedAmount } from './typedAmount.ts'

/**
 * The symbol of `currency`, a currency code, is shown before the amount. Where users need a negative amount, also set
 * `inputMode` to "text": the decimal keypad of some phones has no minus key. Not in payment forms: on Android, Enter on
 * the letter keyboard would register the payment.
 */
type Props = ParsedInputProps<TypedAmount> & AmountRules

const formatAmount = (amount: TypedAmount) =>
  amount === 'invalid' ? undefined : typeof amount === 'number' ? formatCentsForInput(amount) : ''

/** An input for money, in cents. The form cannot be submitted while it is `'invalid'`, or `required` and empty. */
export function AmountInput({ allowZero, allowNegative, currency, className, ...props }: Props) {
  const t = useTexts(fieldTexts)
  const sign = currency && currencySymbol(currency)
  return (
    <ParsedInput
      inputMode="decimal"
      {...props}
      parse={(text) => parseTypedAmount(text, { allowZero, allowNegative, currency }, t)}
      format={formatAmount}
      retypeMessage={t('amount.again')}
      className={classNames(sign && (sign.length > 1 ? 'pl-11' : 'pl-7'), className)}
      leading={
        sign && (
          <span className="pointer-events-none absolute inset-y-0 left-3 flex items-center text-muted text-note peer-disabled:opacity-40">
            {sign}
          </span>
        )
      }
    />
  )
}
