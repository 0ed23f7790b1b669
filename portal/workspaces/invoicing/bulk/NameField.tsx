import type { ComponentProps } from 'react'
import { Field } from '#kit/fields/Field.tsx'
import { TextInput } from '#kit/fields/TextInput.tsx'

const MAX_NAME_LENGTH = 120

/** A required text field that does not accept only spaces. */
export const NameField = ({ label, ...input }: ComponentProps<typeof TextInput> & { label: string }) => (
  <Field label={label} required>
    <TextInput maxLength={MAX_NAME_LENGTH} pattern=".*\S.*" {...input} />
  </Field>
)
