import type { ReactNode } from 'react'

/** A cell's value with a smaller second line. */
export const TwoLines = ({ secondLine, children }: { secondLine?: ReactNode; children: ReactNode }) => (
  <div className="min-w-0 whitespace-nowrap">
    <div className="cut-line">{children}</div>
    {secondLine && <div className="cut-line font-normal text-caption text-muted">{secondLine}</div>}
  </div>
)
