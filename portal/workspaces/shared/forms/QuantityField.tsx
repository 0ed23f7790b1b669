import type { ComponentProps } from 'react'
import { announce } from '#base/announce.ts'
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
   * The number that the form sends if the field is empty or contains 0 or text like "10 cajas". Without it, such text is
   * sent as null and the server rejects it.
   */
  fallbackQuantity?: number
  /** Whether users may need a minus key, which the decimal keypad of some phones lacks. */
  allowNegative?: boolean
}

/**
 * A field whose text is parsed with `parseQuantity`. Lists format a thousand as "1.000", but that text is parsed as 1,
 * so the field warns before the form is sent.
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
            <span ref={announce}>{warning}</span>
          </span>
        )
      }
    >
      <TextInput
        ref={(input) => input?.setCustomValidity(validationMessage)}
        value={value}
        // "3" replaces the proposed 1. In another quantity, the user may want to correct a digit.
        onFocus={value === '1' ? selectText : undefined}
        onChange={onChange}
        // Not "text": with it, Enter in Chrome on Android submits the form instead of moving to the next field.
        inputMode={allowNegative ? undefined : 'decimal'}
        placeholder={placeholder}
        className="figures text-right"
      />
    </Field>
  )
}
