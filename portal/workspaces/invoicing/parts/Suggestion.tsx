import type { MouseEvent, ReactNode } from 'react'

/** As a field's hint: a value that one press puts into it. */
export function Suggestion({ onClick, children }: { onClick: () => void; children: ReactNode }) {
  function press({ currentTarget, detail }: MouseEvent) {
    // It goes once it is taken, so the keyboard goes on in the field. A finger would only call up the telephone's keys.
    if (detail === 0) currentTarget.closest('[id]')?.parentElement?.querySelector('input')?.focus()
    onClick()
  }
  return (
    <button
      type="button"
      onClick={press}
      className="touch-target rounded-sm text-left font-semibold text-accent hover:underline"
    >
      {children}
    </button>
  )
}
