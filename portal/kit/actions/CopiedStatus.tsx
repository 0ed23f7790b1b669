import { announceToScreenReaders } from '#base/announceToScreenReaders.ts'

/** Makes screen readers announce that a text was copied. On the screen, the copy button shows it. */
export const CopiedStatus = ({ children }: { children: string }) => (
  <span role="status" className="sr-only">
    <span ref={announceToScreenReaders}>{children}</span>
  </span>
)
