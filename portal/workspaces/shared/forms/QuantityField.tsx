import type { ComponentProps } from 'react'
import { containsBarcode } from '#kit/fields/barcodeInput.ts'
import { Field } from '#kit/fields/Field.tsx'
import { TextInput } from '#kit/fields/TextInput.tsx'
import { parseQuantity, quantityWarning } from '../figures.ts'

type Props = Omit<ComponentProps<typeof Field>, 'children'> & {
  value: string
  onChange: (text: string) => void
  placeholder?: string
  /** What the form sends for nothing and for "10 cajas". Without it the server gets such a text to refuse. */
  otherwise?: number
}

/** A text for `parseQuantity`. Lists write a thousand as "1.000", which typed is one: the field says so before it is sent. */
export function QuantityField({ value, onChange, placeholder, otherwise, hint, ...field }: Props) {
  const validationMessage = containsBarcode(value) ? 'Se leyó un código de barras en lugar de una cantidad.' : ''
  const quantity = parseQuantity(value)
  const warning = quantityWarning(value, otherwise === undefined ? quantity : quantity || otherwise)
  return (
    <Field
      {...field}
      hint={
        warning ? (
          <span role="status" className="text-warn">
            {warning}
          </span>
        ) : (
          hint
        )
      }
    >
      <TextInput
        ref={(box) => box?.setCustomValidity(validationMessage)}
        value={value}
        onChange={onChange}
        inputMode="decimal"
        placeholder={placeholder}
      />
    </Field>
  )
}
