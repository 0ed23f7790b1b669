import type { ComponentProps } from 'react'
import { Field } from '#kit/fields/Field.tsx'
import { TextInput } from '#kit/fields/TextInput.tsx'
import { thousandsWarning } from '../figures.ts'

type Props = Omit<ComponentProps<typeof Field>, 'children'> & { value: string; onChange: (text: string) => void }

/** A text for `readQuantity`. Lists write a thousand as "1.000", which typed is one: the field says so before it is sent. */
export function QuantityField({ value, onChange, hint, ...field }: Props) {
  const warning = thousandsWarning(value)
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
      <TextInput value={value} onChange={onChange} inputMode="decimal" />
    </Field>
  )
}
