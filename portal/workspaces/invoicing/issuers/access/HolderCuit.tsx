import { digitsOf } from '#base/text.ts'
import { Field } from '#kit/fields/Field.tsx'
import { TextInput } from '#kit/fields/TextInput.tsx'

type Props = { label: string; value: string; onChange: (digits: string) => void; className?: string }

/** Cut after its dashes are gone, so that a pasted CUIT arrives whole. */
export const HolderCuit = ({ value, onChange, ...field }: Props) => (
  <Field {...field}>
    <TextInput inputMode="numeric" value={value} onChange={(text) => onChange(digitsOf(text).slice(0, 11))} />
  </Field>
)
