import type { ReactNode } from 'react'
import { Card } from '#core/ui/Card.tsx'

type Props = { chips: ReactNode; action: ReactNode; children: ReactNode }

/** A card with a row of filters above a list. */
export const CardWithFilters = ({ chips, action, children }: Props) => (
  <Card className="overflow-clip">
    <div className="flex flex-wrap items-center justify-between gap-2 border-b p-3 print:hidden">
      {chips}
      {action}
    </div>
    {children}
  </Card>
)
