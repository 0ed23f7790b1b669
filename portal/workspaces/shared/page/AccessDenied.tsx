import type { ReactNode } from 'react'
import { Card } from '#core/ui/Card.tsx'
import { EmptyState } from '#kit/loading/ScreenState.tsx'

/** Replaces a page that the user has no permission to see. The text says whom to ask for access. */
export const AccessDenied = ({ children }: { children: ReactNode }) => (
  <Card>
    <EmptyState>{children}</EmptyState>
  </Card>
)
