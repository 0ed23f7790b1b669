import type { ReactNode } from 'react'

/** One of a row of choices that may wrap. Put the row into a named `fieldset`. */
export function ToggleChip({ pressed, ...props }: { pressed: boolean; onClick: () => void; children: ReactNode }) {
  return (
    <button
      type="button"
      aria-pressed={pressed}
      className="touch-target inline-flex h-8 max-w-full items-center gap-1.5 rounded-full border border-line px-3 text-compact text-muted transition-colors hover:bg-soft aria-pressed:border-transparent aria-pressed:bg-accent-soft aria-pressed:text-accent"
      {...props}
    />
  )
}
