import type { MouseEvent, ReactNode } from 'react'

/** A suggested value, for use as the hint of a field. A click fills in the field. */
export function Suggestion({ onClick, children }: { onClick: () => void; children: ReactNode }) {
  function fillField({ currentTarget, detail }: MouseEvent) {
    // The suggestion disappears after the click, so keyboard users need the focus in the field. After a tap, this would
    // only open the on-screen keyboard.
    if (detail === 0) currentTarget.closest('[id]')?.parentElement?.querySelector('input')?.focus()
    onClick()
  }
  return (
    <button
      type="button"
      onClick={fillField}
      className="touch-target rounded-sm text-left font-semibold text-accent hover:underline"
    >
      {children}
    </button>
  )
}
