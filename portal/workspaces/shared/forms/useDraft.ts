import { useState } from 'react'
import type { FieldChange } from '#kit/fields/fieldChange.ts'

/** What is typed into a form: `<TextInput {...draft.field('sku')} />`, `<Select {...draft.choice('moneda')}>`. */
export function useDraft<Values extends object>(blank: Values) {
  const [values, setValues] = useState(blank)
  const [typed, setTyped] = useState(false)
  const change = (some: Partial<Values>) => setValues((before) => ({ ...before, ...some }))

  const field = <Name extends keyof Values>(name: Name) => ({
    value: values[name],
    onChange(value: Values[Name]) {
      setTyped(true)
      setValues((before) => ({ ...before, [name]: value }))
    },
  })

  /** For `Select` and `DateInput`, which hand over an event. */
  const choice = <Name extends keyof Values>(name: Name) => ({
    value: values[name],
    onChange: ({ target }: FieldChange) => field(name).onChange(target.value as Values[Name]),
  })

  /** After a save. `values` are still those that it sent: a field that was changed meanwhile keeps its text. */
  function restart(some: Partial<Values>) {
    setTyped(false)
    setValues((now) => {
      const sent = (Object.keys(some) as Array<keyof Values>).filter((name) => Object.is(now[name], values[name]))
      return { ...now, ...Object.fromEntries(sent.map((name) => [name, some[name]])) }
    })
  }

  return { values, typed, field, choice, change, restart, reset: () => restart(blank) }
}
