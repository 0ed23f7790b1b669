import { classNames } from '#core/ui/classNames.ts'
import { currencySymbol, formatCentsForInput } from '#locale/formatNumbers.ts'
import { fieldTexts } from '#locale/texts/fields.ts'
import { useTexts } from '#locale/translate.ts'
import { ParsedInput, type ParsedInputProps } from './ParsedInput.tsx'
import { type AmountRules, parseTypedAmount, type TypedAmount } from './typedAmount.ts'

/**
 * `currency` is a currency code, whose symbol is shown before the amount. With `allowNegative`, also set `inputMode` to
 * "text", because some phones have no minus key on the decimal keypad. Do not do so in payment forms: on Android, the
 * Enter key would register the payment.
 */
type Props = ParsedInputProps<TypedAmount> & AmountRules

const formatAmount = (amount: TypedAmount) =>
  amount === 'invalid' ? undefined : typeof amount === 'number' ? formatCentsForInput(amount) : ''

/**
 * An input for money, in cents. The form cannot be submitted while the amount is invalid, or while a `required` amount
 * is missing.
 */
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
