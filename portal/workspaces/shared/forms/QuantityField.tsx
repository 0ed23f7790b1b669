import { type ComponentProps, useEffect, useRef } from 'react'
import { Field } from '#kit/fields/Field.tsx'
import { TextInput } from '#kit/fields/TextInput.tsx'
import { quantityWarning, readQuantity } from '../figures.ts'

/** Nobody counts a hundred thousand millions. */
const BARCODE = /\d{12}/

type Props = Omit<ComponentProps<typeof Field>, 'children'> & {
  value: string
  onChange: (text: string) => void
  placeholder?: string
  /** What the form sends for nothing and for "10 cajas". Without it the server gets such a text to refuse. */
  otherwise?: number
}

/** A text for `readQuantity`. Lists write a thousand as "1.000", which typed is one: the field says so before it is sent. */
export function QuantityField({ value, onChange, placeholder, otherwise, hint, ...field }: Props) {
  const input = useRef<HTMLInputElement>(null)
  const complaint = BARCODE.test(value) ? 'Se leyó un código de barras en lugar de una cantidad.' : ''
  useEffect(() => input.current?.setCustomValidity(complaint), [complaint])
  const quantity = readQuantity(value)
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
      <TextInput ref={input} value={value} onChange={onChange} inputMode="decimal" placeholder={placeholder} />
    </Field>
  )
}
