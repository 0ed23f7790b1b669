import { ActionButton, IconButton } from '#core/ui/Button.tsx'
import { classNames } from '#core/ui/classNames.ts'
import { AmountInput } from '#kit/fields/AmountInput.tsx'
import { renderOptions } from '#kit/fields/renderOptions.tsx'
import { Select } from '#kit/fields/Select.tsx'
import { CloseIcon, PlusIcon } from '#locale/brivokUiIcons.ts'
import { formatCentsForInput } from '#locale/formatNumbers.ts'
import type { Cents } from '#locale/money.ts'
import { PAYMENT_METHODS, type PosPaymentMethod } from '../records.ts'
import type { PaymentRow } from './ticket.ts'

const OPTIONS = renderOptions(PAYMENT_METHODS)

type Props = {
  rows: PaymentRow[]
  /** The first payment row without a typed amount. It pays the rest of the total. */
  restRow?: PaymentRow
  /** The part of the total that the typed amounts do not pay. */
  rest: Cents
  onChange: (rows: PaymentRow[]) => void
}

export function PaymentRows({ rows, restRow, rest, onChange }: Props) {
  const changeRow = (row: PaymentRow, changes: Partial<PaymentRow>) =>
    onChange(rows.map((other) => (other === row ? { ...row, ...changes } : other)))
  // With several rows, each row has a remove button, so there is only space for a short placeholder.
  const restPlaceholder = rows.length > 1 ? formatCentsForInput(rest) : `Exacto (${formatCentsForInput(rest)})`
  const addRow = () => onChange([...rows, { key: (rows.at(-1)?.key ?? 0) + 1, medio: 'mercadopago', amount: null }])

  return (
    <div className="grid gap-1.5">
      <div className="flex items-center justify-between">
        <h3 className="font-semibold text-compact">Medios de pago</h3>
        <ActionButton type="button" variant="ghost" size="sm" onClick={addRow} className="-mr-2">
          <PlusIcon />
          Dividir pago
        </ActionButton>
      </div>
      {rows.map((row) => (
        <div
          key={row.key}
          className={classNames(
            'grid auto-cols-auto grid-flow-col grid-cols-[minmax(0,5fr)_minmax(0,6fr)] items-start gap-1.5',
            // Let the remove button shrink the amount field, not the payment method.
            rows.length > 1 && 'grid-cols-[minmax(8.75rem,5fr)_minmax(0,6fr)]',
          )}
        >
          <Select
            aria-label="Medio de pago"
            searchable={false}
            className="field gap-1 px-2.5"
            value={row.medio}
            onChange={({ target }) => changeRow(row, { medio: target.value as PosPaymentMethod })}
          >
            {OPTIONS}
          </Select>
          <AmountInput
            name="paid"
            aria-label="Importe"
            placeholder={row === restRow ? restPlaceholder : 'Importe'}
            allowZero
            value={row.amount}
            onChange={(amount) => changeRow(row, { amount })}
          />
          {rows.length > 1 && (
            <IconButton
              label="Quitar medio de pago"
              className="mt-0.5"
              onClick={() => onChange(rows.filter((other) => other !== row))}
            >
              <CloseIcon />
            </IconButton>
          )}
        </div>
      ))}
    </div>
  )
}
