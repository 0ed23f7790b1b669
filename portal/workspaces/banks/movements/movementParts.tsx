/*
 * Provides the pieces for rendering movement rows: the props of a row view, an amount coloured by
 * its sign, and a full-width button whose content the caller supplies.
 */
import type { ReactNode } from 'react'
import type { BankMovement } from '#core/api/bankRecords.ts'
import { classNames } from '#core/ui/classNames.ts'
import { formatSignedBalance } from '../bankLabels.ts'

export type MovementRowsProps = { movements: readonly BankMovement[]; onOpen: (movement: BankMovement) => void }

type AmountProps = { movement: BankMovement; missing?: string; debitClassName?: string }

export function MovementAmount({ movement: { importe, moneda }, missing, debitClassName }: AmountProps) {
  // Only values below 0 are debits, so an amount of 0 gets `text-ok`. A debit without
  // `debitClassName` is bold but gets no colour class.
  const className = importe == null ? 'text-muted' : ['font-semibold', importe < 0 ? debitClassName : 'text-ok']
  return <span className={classNames('figures', className)}>{formatSignedBalance(importe, moneda, missing)}</span>
}

/** A list row that opens its movement. */
export function MovementLine(props: { onOpen: () => void; className: string; children: ReactNode }) {
  // The explicit type matters, because a button inside a form submits it by default.
  return (
    <button
      type="button"
      onClick={props.onOpen}
      className={classNames(
        'w-full border-line/60 border-t px-4.5 py-2.5 text-left text-compact -outline-offset-2 transition-colors hover:bg-soft',
        props.className,
      )}
    >
      {props.children}
    </button>
  )
}
