import type { ReactNode } from 'react'
import { EnvelopeIcon } from '#locale/brivokUiIcons.ts'
import { PaddedCard } from '../parts/PaddedCard.tsx'

export const MailCard = (card: { title: string; children: ReactNode }) => <PaddedCard icon={EnvelopeIcon} {...card} />

export const Hint = (props: { role?: 'status'; children: ReactNode }) => (
  <p {...props} className="text-muted text-note" />
)

export const LONGEST_MESSAGE = 2000
