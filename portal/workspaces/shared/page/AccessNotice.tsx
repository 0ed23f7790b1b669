import type { ReactNode } from 'react'
import { Card } from '#core/ui/Card.tsx'
import { EmptyState } from '#kit/loading/ScreenState.tsx'

/** Stands in place of a page that the user may not see. The sentence says whom to ask. */
export const AccessNotice = ({ children }: { children: ReactNode }) => (
  <Card>
    <EmptyState>{children}</EmptyState>
  </Card>
)
