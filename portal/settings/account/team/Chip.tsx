/*
 * Draws a toggle button whose state is held by the caller: `chosen` sets `aria-pressed`, which
 * announces the state and also switches the colors.
 */
import type { ReactNode } from 'react'
import { CheckIcon } from '#locale/brivokUiIcons.ts'

export function Chip({ chosen, onClick, children }: { chosen: boolean; onClick: () => void; children: ReactNode }) {
  // `type="button"` matters inside a form, where a button without a type would submit it.
  return (
    <button
      type="button"
      aria-pressed={chosen}
      onClick={onClick}
      className="wrap-anywhere inline-flex min-h-7.5 pointer-coarse:min-h-10 items-center gap-1.5 rounded-card border border-line bg-surface px-3 py-0.5 text-left text-compact -outline-offset-2 transition-colors hover:border-muted aria-pressed:border-accent aria-pressed:bg-accent-soft aria-pressed:text-accent"
    >
      {chosen && <CheckIcon className="size-3.5 shrink-0" />}
      {children}
    </button>
  )
}
