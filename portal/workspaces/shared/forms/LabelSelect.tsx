import { type ComponentProps, useState } from 'react'
import { Field } from '#kit/fields/Field.tsx'
import { renderOptions } from '#kit/fields/renderOptions.tsx'
import { Select } from '#kit/fields/Select.tsx'
import { CURRENCIES } from '../inventory/records.ts'

export type SelectProps = Omit<ComponentProps<typeof Select>, 'children'>

/** A select whose options are the entries of `labels`, in the same order. */
export function LabelSelect({ labels, ...select }: SelectProps & { labels: Record<string, string> }) {
  return <Select {...select}>{renderOptions(labels)}</Select>
}

/**
 * A select for `CURRENCIES` and any other currency that the form has had so far, because records from other countries
 * may have other currencies.
 */
export function CurrencyField(select: SelectProps & { value: string }) {
  const [offered, setOffered] = useState<string[]>([...CURRENCIES])
  if (!offered.includes(select.value)) setOffered([...offered, select.value])
  return (
    <Field label="Moneda">
      <LabelSelect {...select} labels={Object.fromEntries(offered.map((code) => [code, code]))} />
    </Field>
  )
}
