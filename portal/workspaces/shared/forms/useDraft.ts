import { useState } from 'react'
import type { FieldChange } from '#kit/fields/fieldChange.ts'

/** What is typed into a form: `<TextInput {...draft.field('sku')} />`, `<Select {...draft.choice('moneda')}>`. */
export function useDraft<Values extends object>(blank: Values) {
  const [values, setValues] = useState(blank)
  const change = (some: Partial<Values>) => setValues((before) => ({ ...before, ...some }))

  const field = <Name extends keyof Values>(name: Name) => ({
    value: values[name],
    onChange: (value: Values[Name]) => setValues((before) => ({ ...before, [name]: value })),
  })

  /** For `Select` and `DateInput`, which hand over an event. */
  const choice = <Name extends keyof Values>(name: Name) => ({
    value: values[name],
    onChange: ({ target }: FieldChange) => field(name).onChange(target.value as Values[Name]),
  })

  return { values, field, choice, change, reset: () => setValues(blank) }
}
