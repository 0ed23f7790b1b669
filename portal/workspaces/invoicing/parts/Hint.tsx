import type { ReactNode } from 'react'

/** A short explanation or the next step, in muted text. */
export const Hint = (props: { role?: 'status'; children: ReactNode }) => (
  <p {...props} className="text-muted text-note" />
)
