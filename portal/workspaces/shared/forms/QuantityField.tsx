import type { ComponentProps } from 'react'
import { announceToScreenReaders } from '#base/announceToScreenReaders.ts'
import { selectText } from '#base/mouseButton.ts'
import { containsBarcode } from '#kit/fields/barcodeInput.ts'
import { Field } from '#kit/fields/Field.tsx'
import { TextInput } from '#kit/fields/TextInput.tsx'
import { parseQuantity, quantityWarning } from '../figures.ts'

type Props = Omit<ComponentProps<typeof Field>, 'children' | 'hint'> & {
  value: string
  onChange: (text: string) => void
  placeholder?: string
  /**
   * The number that the form sends if the field is empty, or contains 0 or a text like "10 cajas". Without
   * `fallbackQuantity`, null is sent for such a text, and the server rejects it.
   */
  fallbackQuantity?: number
  /**
   * Whether the number may be negative. The full keyboard is then shown, because the decimal keypad of some phones has
   * no minus key.
   */
  allowNegative?: boolean
}

/**
 * A field for a quantity. `parseQuantity` parses "1.000" as 1, although lists show a thousand like this, so the field
 * warns about such a text.
 */
export function QuantityField(props: Props) {
  const { value, onChange, placeholder, fallbackQuantity, allowNegative, ...field } = props
  const validationMessage = containsBarcode(value) ? 'Se leyó un código de barras en lugar de una cantidad.' : ''
  const quantity = parseQuantity(value)
  const warning = quantityWarning(value, fallbackQuantity === undefined ? quantity : quantity || fallbackQuantity)
  return (
    <Field
      {...field}
      hint={
        warning && (
          <span role="status" className="text-warn">
            <span ref={announceToScreenReaders}>{warning}</span>
          </span>
        )
      }
    >
      <TextInput
        ref={(input) => input?.setCustomValidity(validationMessage)}
        value={value}
        // Select the proposed 1, so that typing "3" replaces it. In any other quantity, the user may want to correct a
        // single digit.
        onFocus={value === '1' ? selectText : undefined}
        onChange={onChange}
        // To show the full keyboard, use undefined and not "text". With "text", pressing Enter in Chrome on Android
        // submits the form instead of moving to the next field.
        inputMode={allowNegative ? undefined : 'decimal'}
        placeholder={placeholder}
        className="figures text-right"
      />
    </Field>
  )
}
