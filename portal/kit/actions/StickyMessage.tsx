import type { ReactNode } from 'react'

/**
 * Keeps a message above or below a list visible while the user scrolls. Use it for the result of a row's button:
 * scrolling to the message would move another row under the pointer. The parent element must not be a grid.
 */
export const StickyMessage = ({ children }: { children: ReactNode }) => (
  <div className="sticky top-[calc(var(--section-bar-height,0px)+0.5rem)] bottom-2 z-9 rounded-control bg-surface empty:hidden has-[>.invisible]:invisible print:hidden">
    {children}
  </div>
)
