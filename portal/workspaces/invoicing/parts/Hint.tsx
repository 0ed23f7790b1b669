import type { ReactNode } from 'react'

/** What to know or to do next, in a quiet sentence. */
export const Hint = (props: { role?: 'status'; children: ReactNode }) => (
  <p {...props} className="text-muted text-note" />
)
