import type { ReactNode } from 'react'
import { EnvelopeIcon } from '#locale/brivokUiIcons.ts'
import { WorkspaceCard } from '../parts/WorkspaceCard.tsx'

export const MailCard = (card: { title: string; children: ReactNode }) => (
  <WorkspaceCard icon={EnvelopeIcon} {...card} />
)

export const MAX_MESSAGE_LENGTH = 2000
