import { memo, startTransition, useOptimistic } from 'react'
import type { LedgerAccount } from '#core/api/ledgerRecords.ts'
import { IconButton } from '#core/ui/Button.tsx'
import { TextInput } from '#kit/fields/TextInput.tsx'
import { CloseIcon } from '#locale/brivokUiIcons.ts'
import { AccountPicker } from '../parts/AccountPicker.tsx'
import { parseLineAmount } from './entryAmounts.ts'
import type { TypedLine } from './typedEntry.ts'

/**
 * The style of a cell. An invalid amount turns red only after the cell loses focus, since the user may still be typing
 * it. Do not use transitions or `opacity` here: they would slow down every frame of a long entry.
 */
const CELL =
  'rounded-none border-transparent bg-transparent transition-none focus-within:border-accent focus-within:bg-surface focus-within:ring-1 focus-within:ring-accent focus-within:ring-inset aria-invalid:focus:border-accent aria-invalid:not-focus:bg-bad-soft not-focus:placeholder:text-muted/60'

type AmountProps = { text: string; name: string; onChange: (text: string) => void }

/** An input for an amount. Each typed digit re-renders this cell immediately, and the totals with low priority. */
function AmountInputCell({ text, name, onChange }: AmountProps) {
  const [shown, show] = useOptimistic(text)
  const { error } = parseLineAmount(shown)

  /**
   * Shows the typed text immediately, and updates the entry with low priority. `onBlur` updates the entry without
   * delay, so that a save includes the last digit.
   */
  const handleChange = (typed: string) =>
    startTransition(() => {
      show(typed)
      onChange(typed)
    })

  return (
    <td>
      <TextInput
        aria-label={name}
        aria-invalid={Boolean(error)}
        title={error || undefined}
        inputMode="decimal"
        placeholder="0,00"
        value={shown}
        onChange={handleChange}
        onBlur={() => onChange(shown)}
        className={CELL}
      />
    </td>
  )
}

type Props = {
  line: TypedLine
  number: number
  cuentas: readonly LedgerAccount[]
  onChange: (key: number, change: Partial<TypedLine>) => void
  /** Removes the line. Undefined while the entry has only the minimum number of lines. */
  onRemove?: (key: number) => void
}

export const EntryLine = memo(function EntryLine({ line, number, cuentas, onChange, onRemove }: Props) {
  return (
    <tr className="*:border-b-line *:p-0 *:not-first:border-l *:last:border-l-0">
      <td>
        <AccountPicker
          cuentas={cuentas}
          value={line.cuentaId}
          etiqueta={`Cuenta de la línea ${number}`}
          onChange={(cuentaId) => onChange(line.key, { cuentaId })}
          className={`${CELL} pl-6`}
        />
      </td>
      <AmountInputCell
        name={`Debe de la línea ${number}`}
        text={line.debe}
        onChange={(debe) => onChange(line.key, { debe })}
      />
      <AmountInputCell
        name={`Haber de la línea ${number}`}
        text={line.haber}
        onChange={(haber) => onChange(line.key, { haber })}
      />
      <td>
        <TextInput
          aria-label={`Detalle de la línea ${number}`}
          maxLength={300}
          // On a phone, this placeholder replaces the missing column header.
          placeholder="Detalle"
          value={line.glosa}
          onChange={(glosa) => onChange(line.key, { glosa })}
          className={`${CELL} max-sm:pl-6 sm:placeholder:text-transparent sm:not-focus:placeholder:text-transparent`}
        />
      </td>
      <td data-align="center">
        <IconButton
          label={`Quitar la línea ${number}`}
          disabled={!onRemove}
          onClick={() => onRemove?.(line.key)}
          className="size-7 align-middle [&_svg]:size-3.5"
        >
          <CloseIcon />
        </IconButton>
      </td>
    </tr>
  )
})
