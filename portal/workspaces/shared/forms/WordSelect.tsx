import type { ComponentProps } from 'react'
import { Field } from '#kit/fields/Field.tsx'
import { optionsOf } from '#kit/fields/optionsOf.tsx'
import { Select } from '#kit/fields/Select.tsx'
import { CURRENCIES } from '../inventory/records.ts'

export type SelectProps = Omit<ComponentProps<typeof Select>, 'children'>

/** Chooses a key of a table of words, in the table's order. */
export function WordSelect({ words, ...select }: SelectProps & { words: Record<string, string> }) {
  return <Select {...select}>{optionsOf(words)}</Select>
}

export const CurrencyField = (select: SelectProps) => (
  <Field label="Moneda">
    <WordSelect {...select} words={Object.fromEntries(CURRENCIES.map((code) => [code, code]))} />
  </Field>
)
