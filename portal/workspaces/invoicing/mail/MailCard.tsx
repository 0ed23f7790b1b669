import type { ReactNode } from 'react'
import { EnvelopeIcon } from '#locale/brivokUiIcons.ts'
import { PaddedCard } from '../parts/PaddedCard.tsx'

export const MailCard = (card: { title: string; children: ReactNode }) => <PaddedCard icon={EnvelopeIcon} {...card} />

export const MAX_MESSAGE_LENGTH = 2000
