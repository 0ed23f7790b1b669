import { type KeyboardEvent, type ReactNode, type UIEvent, useState } from 'react'
import { classNames } from '#core/ui/classNames.ts'
import { useIsLongList } from '#kit/table/useTableVirtualization.ts'

/** Shorter lists are rendered as a whole, so that the user can copy them and jump to their end. */
const MIN_LONG_LIST_ROWS = 1000
const ROWS_PER_STEP = 100
const NEAR_END_PX = 1000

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
 * move the focus inside it. A long list needs its own scrollbar: it renders more rows when the user nears its end.
 */
export function PickList<Row extends { id?: string }>(props: Props<Row>) {
  const { label, rows: allRows, chosenId, busy, onChoose, className, children } = props
  const [limit, setLimit] = useState(ROWS_PER_STEP)
  const rows = useIsLongList(allRows.length, MIN_LONG_LIST_ROWS) ? allRows.slice(0, limit) : allRows
  const chosen = chosenId ? rows.find(({ id }) => id === chosenId) : undefined

  function showMoreRows({ currentTarget: list }: UIEvent) {
    const isNearEnd = list.scrollHeight - list.scrollTop - list.clientHeight < NEAR_END_PX
    if (isNearEnd && rows.length < allRows.length) setLimit(limit + ROWS_PER_STEP)
  }

  return (
    <ul aria-label={label} onScroll={showMoreRows} className={classNames('divide-y border-t', className)}>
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
