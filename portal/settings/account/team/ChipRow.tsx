import type { KeyboardEvent, ReactNode } from 'react'
import { moveFocusByArrowKeys } from '#base/moveFocusByArrowKeys.ts'
import { classNames } from '#core/ui/classNames.ts'

function moveFocusByKey(event: KeyboardEvent<HTMLElement>) {
  if (event.key !== 'Tab') return moveFocusByArrowKeys(event)
  // Focus the first or last chip before the browser handles Tab. Tab then leaves the row instead of visiting every
  // chip.
  const chips = [...event.currentTarget.querySelectorAll('button')]
  chips.at(event.shiftKey ? 0 : -1)?.focus({ preventScroll: true })
}

/** Makes a row of chips a single Tab stop, since there may be dozens. Arrow keys move between the chips. */
export function ChipRow({ label, className, children }: { label: string; className?: string; children: ReactNode }) {
  return (
    <div
      role="toolbar"
      aria-label={label}
      onKeyDown={moveFocusByKey}
      className={classNames('flex flex-wrap gap-1.5', className)}
    >
      {children}
    </div>
  )
}
