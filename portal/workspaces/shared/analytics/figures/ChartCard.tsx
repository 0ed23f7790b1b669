import type { ReactNode } from 'react'
import { Card, CardDescription, CardTitle } from '#core/ui/Card.tsx'
import { classNames } from '#core/ui/classNames.ts'
import type { Icon } from '#locale/lineIcon.tsx'

type Props = {
  icon: Icon
  title: string
  description?: string
  /** Shown at the right of the title, or below it in a narrow card. */
  aside?: ReactNode
  className?: string
  children: ReactNode
}

/** A card with a chart for a workspace's overview. */
export function ChartCard({ icon: Icon, title, description, aside, className, children }: Props) {
  return (
    <Card className={classNames('@container flex min-w-0 flex-col gap-3 px-4.5 py-4 max-sm:px-3', className)}>
      <div className="flex @lg:flex-row flex-col justify-between gap-x-4 gap-y-2">
        <div className="flex min-w-0 gap-2">
          <Icon className="mt-0.5 shrink-0 text-muted" />
          <div className="min-w-0">
            <CardTitle as="h2">{title}</CardTitle>
            <CardDescription className="whitespace-normal tabular-nums">{description}</CardDescription>
          </div>
        </div>
        {aside}
      </div>
      {children}
    </Card>
  )
}
