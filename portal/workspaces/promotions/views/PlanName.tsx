import type { ReactNode } from 'react'

/** Shows the name of a plan with its badges, and a second line below. Long names wrap. */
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
