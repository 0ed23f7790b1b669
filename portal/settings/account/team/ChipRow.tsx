import type { KeyboardEvent, ReactNode } from 'react'
import { moveFocusByArrowKeys } from '#base/moveFocusByArrowKeys.ts'
import { classNames } from '#core/ui/classNames.ts'

function moveFocus(event: KeyboardEvent<HTMLElement>) {
  if (event.key !== 'Tab') return moveFocusByArrowKeys(event)
  // From the outermost chip the browser itself goes on, to what stands beside the row.
  const chips = [...event.currentTarget.querySelectorAll('button')]
  chips.at(event.shiftKey ? 0 : -1)?.focus({ preventScroll: true })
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
