import type { ReactNode } from 'react'
import { useCan } from '#core/access.ts'
import { AlertCircleIcon } from '#locale/brivokUiIcons.ts'
import { connectionTexts } from '#locale/texts/connections.ts'
import { useTexts } from '#locale/translate.ts'
import { PaneNote } from '../parts/PaneNote.tsx'

/**
 * Shows `children` only to users who may change connections. All others see a note, since the server would reject the
 * password that they enter.
 */
export function RequireConnectionsPermission({ children }: { children: ReactNode }) {
  const t = useTexts(connectionTexts)
  if (useCan()('conexiones')) return children
  return (
    <PaneNote icon={AlertCircleIcon} tone="warn">
      {t('conn.needs_permission')}
    </PaneNote>
  )
}
