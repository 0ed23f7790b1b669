import type { KeyboardEvent, ReactNode } from 'react'
import { classNames } from '#core/ui/classNames.ts'

function moveFocus(event: KeyboardEvent<HTMLElement>) {
  // Alt and an arrow is the way back in the history.
  if (event.altKey || event.ctrlKey || event.metaKey) return
  const chips = [...event.currentTarget.querySelectorAll('button')]
  const place = chips.indexOf(event.target as HTMLButtonElement)
  // From the outermost chip the browser itself goes on, to what stands beside the row.
  if (event.key === 'Tab') return chips.at(event.shiftKey ? 0 : -1)?.focus({ preventScroll: true })
  const [next, previous] = [(place + 1) % chips.length, place - 1]
  const keys = { ArrowRight: next, ArrowDown: next, ArrowLeft: previous, ArrowUp: previous, Home: 0, End: -1 }
  const target = keys[event.key as keyof typeof keys]
  if (target === undefined) return
  event.preventDefault()
  chips.at(target)?.focus()
}

/** A company may have dozens of them. Tab passes the row in one step, and the arrows go from chip to chip. */
export function ChipRow({ label, className, children }: { label: string; className?: string; children: ReactNode }) {
  return (
    <div
      role="toolbar"
      aria-label={label}
      onKeyDown={moveFocus}
      className={classNames('flex flex-wrap gap-1.5', className)}
    >
      {children}
    </div>
  )
}
