import type { ReactNode } from 'react'
import { classNames } from '#core/ui/classNames.ts'

/**
 * Keeps a message above or below a list visible while the user scrolls. Use it for the result of a row's button:
 * scrolling to the message would move another row under the pointer. The parent element must not be a grid.
 * With `scrollsAway`, the message stays in its place in the page instead.
 */
export const StickyMessage = ({ scrollsAway, children }: { scrollsAway?: boolean; children: ReactNode }) => (
  <div
    className={classNames(
      'top-[calc(var(--section-bar-height,0px)+0.5rem)] bottom-2 z-9 rounded-control bg-surface empty:hidden has-[>.invisible]:invisible print:hidden',
      !scrollsAway && 'sticky',
    )}
  >
    {children}
  </div>
)
