import type { ReactNode } from 'react'
import { Card, CardDescription, CardTitle } from '#core/ui/Card.tsx'
import { classNames } from '#core/ui/classNames.ts'

type Props = { title: ReactNode; description?: ReactNode; action?: ReactNode; className?: string; children?: ReactNode }

/** A card whose content fills it from edge to edge. The outer columns of a table are aligned with the title. */
export function TitledCard({ title, description, action, className, children }: Props) {
  return (
    <Card
      className={classNames(
        'flex min-w-0 flex-col overflow-clip [&_tr>:first-child]:pl-4.5 [&_tr>:last-child]:pr-4.5',
        className,
      )}
    >
      <div className="flex flex-wrap items-center gap-x-4 gap-y-2 px-4.5 pt-4 pb-2 low:pt-2.5 low:pb-1">
        <div className="min-w-0 grow basis-64">
          <CardTitle as="h2" className="whitespace-normal">
            {title}
          </CardTitle>
          {description && <CardDescription className="whitespace-normal">{description}</CardDescription>}
        </div>
        {action}
      </div>
      {children}
    </Card>
  )
}
