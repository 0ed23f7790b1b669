import type { ComponentProps } from 'react'
import { Field } from '#kit/fields/Field.tsx'
import { renderOptions } from '#kit/fields/renderOptions.tsx'
import { Select } from '#kit/fields/Select.tsx'
import { CURRENCIES } from '../inventory/records.ts'

export type SelectProps = Omit<ComponentProps<typeof Select>, 'children'>

/** A select for the keys of `labels`, in the order of that table. */
export function LabelSelect({ labels, ...select }: SelectProps & { labels: Record<string, string> }) {
  return <Select {...select}>{renderOptions(labels)}</Select>
}

/** Also offers the chosen currency, since the records of other countries are in their own. */
export const CurrencyField = (select: SelectProps & { value: string }) => (
  <Field label="Moneda">
    <LabelSelect {...select} labels={Object.fromEntries([...CURRENCIES, select.value].map((code) => [code, code]))} />
  </Field>
)
