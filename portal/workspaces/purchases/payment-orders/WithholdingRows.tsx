import { useRef } from 'react'
import { ActionButton, IconButton } from '#core/ui/Button.tsx'
import { AmountInput } from '#kit/fields/AmountInput.tsx'
import { Field } from '#kit/fields/Field.tsx'
import { TextInput } from '#kit/fields/TextInput.tsx'
import type { TypedAmount } from '#kit/fields/typedAmount.ts'
import { CloseIcon, PlusIcon } from '#locale/brivokUiIcons.ts'
import { formatCentsForInput } from '#locale/formatNumbers.ts'
import { centsToMoney } from '../../shared/figures.ts'
import { LabelSelect } from '../../shared/forms/LabelSelect.tsx'
import { QuantityField } from '../../shared/forms/QuantityField.tsx'
import { WITHHOLDING_TYPES } from '../labels.ts'
import { createWithholdingRow, parseWithholdingRow, type WithholdingRow } from './withholdings.ts'

type OrderAmounts = { gross: TypedAmount; currency: string }
type RowProps = OrderAmounts & {
  row: WithholdingRow
  index: number
  onChange: (changes: Partial<WithholdingRow>) => void
  onRemove: () => void
}

function WithholdingFields({ row, index, gross, currency, onChange, onRemove }: RowProps) {
  return (
    <fieldset
      aria-label={`Retención ${index}`}
      className="grid min-w-0 grid-cols-2 gap-3 @xl:grid-cols-3 @4xl:grid-cols-[5fr_4fr_5fr_4fr_2.5fr_5fr]"
    >
      <Field label="Tipo" className="@max-xl:col-span-2">
        <LabelSelect
          labels={WITHHOLDING_TYPES}
          value={row.tipo}
          onChange={({ target }) => onChange({ tipo: target.value as WithholdingRow['tipo'] })}
        />
      </Field>
      <Field label="Jurisdicción" className="@max-xl:col-span-2">
        <TextInput
          value={row.jurisdiccion}
          onChange={(jurisdiccion) => onChange({ jurisdiccion })}
          placeholder="ej. AR-B"
        />
      </Field>
      <Field label="Base" className="@max-xl:col-span-2">
        <AmountInput
          value={row.base}
          onChange={(base) => onChange({ base })}
          placeholder={typeof gross === 'number' ? `Base (${formatCentsForInput(gross)})` : 'Base (bruto)'}
          allowZero
        />
      </Field>
      <Field label="Mín. no imp.">
        <AmountInput value={row.minimo} onChange={(minimo) => onChange({ minimo })} allowZero />
      </Field>
      <QuantityField
        label="Alícuota %"
        fallbackQuantity={0}
        value={row.alicuotaPct}
        onChange={(alicuotaPct) => onChange({ alicuotaPct })}
      />
      <div className="flex h-9 items-center justify-end gap-2 @max-xl:col-span-2 @xl:mt-6">
        <span className="figures whitespace-nowrap font-semibold">
          {centsToMoney(parseWithholdingRow(row, gross)?.cents, currency)}
        </span>
        <IconButton label="Quitar retención" onClick={onRemove}>
          <CloseIcon />
        </IconButton>
      </div>
    </fieldset>
  )
}

type Props = OrderAmounts & { value: WithholdingRow[]; onChange: (rows: WithholdingRow[]) => void }

export function WithholdingRows({ value: rows, onChange, ...order }: Props) {
  const addButton = useRef<HTMLButtonElement>(null)

  function remove(row: WithholdingRow) {
    onChange(rows.filter((other) => other !== row))
    addButton.current?.focus()
  }

  return (
    <section className="col-span-full mt-1 grid gap-3 border-t pt-4">
      <div className="flex flex-wrap items-center justify-between gap-2">
        <div className="grow basis-72">
          <h3 className="font-semibold text-card">Retenciones practicadas</h3>
          <p className="text-muted text-note">
            Cálculo determinístico sobre base imponible y alícuota declaradas. El certificado se numera al pagar.
          </p>
        </div>
        <ActionButton ref={addButton} type="button" onClick={() => onChange([...rows, createWithholdingRow(rows)])}>
          <PlusIcon />
          Agregar retención
        </ActionButton>
      </div>
      {rows.map((row, at) => (
        <WithholdingFields
          key={row.key}
          {...order}
          row={row}
          index={at + 1}
          onChange={(some) => onChange(rows.with(at, { ...row, ...some }))}
          onRemove={() => remove(row)}
        />
      ))}
    </section>
  )
}
