import type { ReactNode } from 'react'

/** As a field's hint: a value that one press puts into it. */
export const Suggestion = ({ onClick, children }: { onClick: () => void; children: ReactNode }) => (
  <button
    type="button"
    onClick={onClick}
    className="touch-target rounded-sm text-left font-semibold text-accent hover:underline"
  >
    {children}
  </button>
)
