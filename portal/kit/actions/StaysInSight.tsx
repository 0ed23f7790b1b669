import type { ReactNode } from 'react'

/**
 * For the line that tells how a row's button ended, over or under its list. To scroll there would put another row under
 * the hand. It sticks within a column, not within a grid.
 */
export const StaysInSight = ({ children }: { children: ReactNode }) => (
  <div className="sticky top-[calc(var(--section-bar-height,0px)+0.5rem)] bottom-2 z-9 rounded-control bg-surface empty:hidden print:hidden">
    {children}
  </div>
)
