import type { ReactNode } from 'react'

/** A plan's name with its marks, and under it its card. Names may be long, and break. */
export const PlanName = ({
  name,
  secondLine,
  children,
}: {
  name: string
  secondLine: string
  children?: ReactNode
}) => (
  <div className="wrap-anywhere min-w-24 flex-1">
    <div className="flex flex-wrap items-center gap-x-2">
      <span>{name}</span>
      {children}
    </div>
    <div className="text-caption text-muted">{secondLine}</div>
  </div>
)
