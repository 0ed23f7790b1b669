import { digitsOf } from '#base/text.ts'
import { Field } from '#kit/fields/Field.tsx'
import { TextInput } from '#kit/fields/TextInput.tsx'

type Props = { label: string; value: string; onChange: (digits: string) => void; className?: string }

/** The input for a CUIT. It removes dashes before it limits the length, so that a pasted CUIT is not cut off. */
export const CuitField = ({ value, onChange, ...field }: Props) => (
  <Field {...field}>
    <TextInput inputMode="numeric" value={value} onChange={(text) => onChange(digitsOf(text).slice(0, 11))} />
  </Field>
)
