import { type ComponentProps, useState } from 'react'
import { Field } from '#kit/fields/Field.tsx'
import { renderOptions } from '#kit/fields/renderOptions.tsx'
import { Select } from '#kit/fields/Select.tsx'
import { CURRENCIES } from '../inventory/records.ts'

export type SelectProps = Omit<ComponentProps<typeof Select>, 'children'>

/** A select for the keys of `labels`, in the order of that table. */
export function LabelSelect({ labels, ...select }: SelectProps & { labels: Record<string, string> }) {
  return <Select {...select}>{renderOptions(labels)}</Select>
}

/** Also offers every currency that the form has had so far, since records of other countries are in their own. */
export function CurrencyField(select: SelectProps & { value: string }) {
  const [offered, setOffered] = useState<string[]>([...CURRENCIES])
  if (!offered.includes(select.value)) setOffered([...offered, select.value])
  return (
    <Field label="Moneda">
      <LabelSelect {...select} labels={Object.fromEntries(offered.map((code) => [code, code]))} />
    </Field>
  )
}
