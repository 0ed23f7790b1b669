/*
 * Renders the editable lines of a journal entry with their totals and balance status. The parent
 * owns the lines and the totals. Each change goes back through `setLines` as an updater function,
 * so that quick successive changes build on each other. The handlers are stable, which lets the
 * memoized `EntryLine` skip the rows that did not change.
 */
import { useCallback, useRef } from 'react'
import { flushSync } from 'react-dom'
import type { LedgerAccount } from '#core/api/ledgerRecords.ts'
import { PlusIcon } from '#locale/brivokUiIcons.ts'
import type { Cents } from '#locale/money.ts'
import { formatBookAmount } from '../booksLabels.ts'
import { AmountHeaders, BooksTable } from '../parts/BooksTable.tsx'
import { RowAction } from '../parts/RowActions.tsx'
import { EntryLine } from './EntryLine.tsx'
import { emptyEntryLine, type TypedLine } from './typedEntry.ts'
import './entryLines.css'

type Totals = { debitCents: Cents; creditCents: Cents }

/**
 * The difference is tested first, so an entry with only a debit counts as unbalanced. 150000
 * against 100000 cents shows a difference of 50000 cents. Equal totals count as balanced only if
 * they are not zero.
 */
function EntryBalanceStatus({ debitCents, creditCents }: Totals) {
  const difference = Math.abs(debitCents - creditCents)
  if (difference) return <span className="figures text-warn">{`Diferencia: ${formatBookAmount(difference)}`}</span>
  if (debitCents) return <span className="text-ok">Cuadra</span>
  return <span className="font-medium text-muted">Sin importes todavía</span>
}

type Props = Totals & {
  lines: TypedLine[]
  /** Must be a stable function. Otherwise every key press re-renders all lines. */
  setLines: (change: (lines: TypedLine[]) => TypedLine[]) => void
  cuentas: readonly LedgerAccount[]
}

export function EntryLines({ lines, setLines, cuentas, ...totals }: Props) {
  const body = useRef<HTMLTableSectionElement>(null)

  function addLine() {
    // Create the line outside the updater. React may call the updater twice, and both calls must return the same line.
    const line = emptyEntryLine()
    // `flushSync` puts the new row into the DOM before the next statement looks for it. Without
    // it, the focus would go to the row that was last before.
    flushSync(() => setLines((before) => [...before, line]))
    body.current?.lastElementChild?.querySelector('input')?.focus()
  }

  // Only the changed line becomes a new object. The others keep their identity, so their rows are
  // not rendered again.
  const changeLine = useCallback(
    (key: number, fields: Partial<TypedLine>) =>
      setLines((before) => before.map((line) => (line.key === key ? { ...line, ...fields } : line))),
    [setLines],
  )

  // The focus must move before the line is removed. Afterwards the focused button would be gone,
  // and with it the row from which the neighbor is found.
  const removeLine = useCallback(
    (key: number) => {
      const row = document.activeElement?.closest('tr')
      // Prefers the row below and takes the row above when the last one is removed.
      const neighbor = row?.nextElementSibling ?? row?.previousElementSibling
      // Focus the detail field. Focusing the account field would open its list.
      neighbor?.querySelector<HTMLInputElement>('td:nth-child(4) input')?.focus()
      setLines((before) => before.filter((line) => line.key !== key))
    },
    [setLines],
  )

  const renderTotal = (label: string, cents: Cents) => (
    <td aria-label={label} data-align="right" className="pr-3.25 tabular-nums">
      {formatBookAmount(cents)}
    </td>
  )

  // `onRemove` is passed only while there are more than two lines, so an entry cannot shrink below
  // two. Rows are keyed by `line.key` and not by position, so that a removal does not move the
  // focus or cell state to another line.
  return (
    <BooksTable
      hasFields
      label="Líneas del asiento"
      boxClassName="min-h-40 flex-1"
      className="entry-lines min-w-0 sm:min-w-185"
    >
      <thead>
        <tr>
          <th scope="col" className="pl-6">
            Cuenta
          </th>
          <AmountHeaders names={['Debe', 'Haber']} />
          <th scope="col" colSpan={2}>
            Detalle de la línea
          </th>
        </tr>
      </thead>
      <tbody ref={body}>
        {lines.map((line, index) => (
          <EntryLine
            key={line.key}
            line={line}
            number={index + 1}
            cuentas={cuentas}
            onChange={changeLine}
            onRemove={lines.length > 2 ? removeLine : undefined}
          />
        ))}
      </tbody>
      <tfoot>
        <tr>
          <td className="py-1.5 pl-4">
            <RowAction onClick={addLine}>
              <PlusIcon />
              Agregar una línea
            </RowAction>
          </td>
          {renderTotal('Total del debe', totals.debitCents)}
          {renderTotal('Total del haber', totals.creditCents)}
          <td colSpan={2} aria-live="polite">
            <EntryBalanceStatus {...totals} />
          </td>
        </tr>
      </tfoot>
    </BooksTable>
  )
}
