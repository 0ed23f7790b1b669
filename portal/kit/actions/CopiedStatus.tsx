import { announce } from '#base/announce.ts'

/** Makes screen readers announce that a text was copied. On screen, the button shows it. */
export const CopiedStatus = ({ children }: { children: string }) => (
  <span role="status" className="sr-only">
    <span ref={announce}>{children}</span>
  </span>
)
