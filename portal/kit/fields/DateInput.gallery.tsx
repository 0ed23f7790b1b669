import { type ComponentProps, useState } from 'react'
import { DateInput } from './DateInput.tsx'

function Field(props: ComponentProps<typeof DateInput>) {
  const [value, setValue] = useState(props.value)
  return (
    <DateInput
      aria-label="Fecha"
      {...props}
      value={value}
      onChange={(event) => setValue(event.target.value)}
      className="w-44"
    />
  )
}

export const WithinARange = () => <Field value="2026-06-18" min="2026-06-05" />
export const Empty = () => <Field />
export const Disabled = () => <Field value="2026-06-18" disabled />
