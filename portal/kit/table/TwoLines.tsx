import type { ReactNode } from 'react'

/** A cell's value, and under it in small letters what else there is to say. */
export const TwoLines = ({ under, children }: { under?: ReactNode; children: ReactNode }) => (
  <div className="min-w-0 whitespace-nowrap">
    <div className="cut-line">{children}</div>
    {under && <div className="cut-line font-normal text-caption text-muted">{under}</div>}
  </div>
)
