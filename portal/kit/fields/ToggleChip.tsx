import type { ReactNode } from 'react'
import { CheckIcon } from '#locale/brivokUiIcons.ts'

type Props = {
  pressed: boolean
  /** Shows a tick while the button is pressed. For choices that the user must not overlook. */
  tick?: boolean
  'aria-disabled'?: boolean
  onClick: () => void
  children: ReactNode
}

/** One of several toggle buttons in a row. Put the row into a `fieldset` with an accessible name. */
export function ToggleChip({ pressed, tick, children, ...props }: Props) {
  return (
    <button
      type="button"
      aria-pressed={pressed}
      className="touch-target wrap-anywhere inline-flex min-h-8 max-w-full items-center gap-1.5 rounded-card border border-line px-3 text-compact text-muted transition-colors hover:bg-soft aria-disabled:opacity-50 aria-pressed:border-transparent aria-pressed:bg-accent-soft aria-pressed:text-accent"
      {...props}
    >
      {tick && <CheckIcon className={pressed ? 'size-3.5 shrink-0' : 'hidden'} />}
      {children}
    </button>
  )
}
