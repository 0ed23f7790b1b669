import type { ReactNode } from 'react'

/**
 * Makes screen readers announce a message that appears, such as "Guardado". They ignore a message that is inserted
 * together with its `role="status"`, so always render this region, and the message inside it only when there is one. It
 * does not affect the layout, and is a `span` because some of the messages are inside a paragraph. Without
 * `aria-atomic`, Orca announces only the last element of the message, which may be its close button.
 */
export const StatusRegion = ({ children }: { children: ReactNode }) => (
  <span role="status" aria-atomic="true" className="contents">
    {children}
  </span>
)
