import { createPortal } from 'react-dom'

// All copy buttons share one region, because some screen readers stop at each region, even if it is empty. An open
// dialog hides the rest of the page from screen readers, except elements with `aria-live`.
const region = document.createElement('span')
region.role = 'status'
region.ariaLive = 'polite'
region.className = 'contents'
document.body.append(region)

/** Makes screen readers announce that a text was copied. On screen, the button shows it. */
export const CopiedStatus = ({ children }: { children: string }) =>
  createPortal(<span className="sr-only">{children}</span>, region)
