import type { KeyboardEvent, ReactNode } from 'react'
import { classNames } from '#core/ui/classNames.ts'

type Props<Row> = {
  label: string
  rows: Row[]
  chosenId?: string
  /** While true, the list keeps the focus but ignores clicks. */
  busy?: boolean
  onChoose: (row: Row) => void
  className?: string
  children: (row: Row) => ReactNode
}

/** The style of a selectable row that is as wide as its card. */
export const PICK_ROW =
  'wrap-anywhere block w-full border-transparent border-l-3 py-2.5 pr-4.5 pl-3.75 text-left -outline-offset-2 transition-colors hover:bg-soft aria-[current]:border-accent aria-[current]:bg-accent-soft'

function moveFocusWithKeys(event: KeyboardEvent<HTMLElement>) {
  const row = event.currentTarget.parentElement
  const next = {
    ArrowDown: row?.nextElementSibling,
    ArrowUp: row?.previousElementSibling,
    Home: row?.parentElement?.firstElementChild,
    End: row?.parentElement?.lastElementChild,
  }[event.key]
  if (next === undefined) return
  event.preventDefault()
  next?.querySelector('button')?.focus()
}

/**
 * A list of records, one of which is open in the form next to it. The list is a single tab stop, and the arrow keys
 * move the focus inside it.
 */
export function PickList<Row extends { id?: string }>(props: Props<Row>) {
  const { label, rows, chosenId, busy, onChoose, className, children } = props
  const chosen = chosenId ? rows.find(({ id }) => id === chosenId) : undefined
  return (
    <ul aria-label={label} className={classNames('divide-y border-t', className)}>
      {rows.map((row) => (
        <li key={row.id} className="[contain-intrinsic-size:auto_3.75rem] [content-visibility:auto]">
          <button
            type="button"
            aria-current={row === chosen || undefined}
            aria-disabled={busy || undefined}
            tabIndex={row === (chosen ?? rows[0]) ? 0 : -1}
            onClick={() => busy || onChoose(row)}
            onKeyDown={moveFocusWithKeys}
            className={PICK_ROW}
          >
            {children(row)}
          </button>
        </li>
      ))}
    </ul>
  )
}
