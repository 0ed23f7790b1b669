import type { ReactNode } from 'react'
import { EnvelopeIcon } from '#locale/brivokUiIcons.ts'
import { TitledCard } from '../../shared/page/TitledCard.tsx'

export function MailCard({ title, children }: { title: string; children: ReactNode }) {
  return (
    <TitledCard
      title={
        <span className="flex items-center gap-2">
          <EnvelopeIcon className="size-4 shrink-0 text-muted" />
          {title}
        </span>
      }
    >
      <div className="@container wrap-anywhere grid grid-cols-1 gap-3 px-4.5 pb-4.5">{children}</div>
    </TitledCard>
  )
}

export const Hint = (props: { role?: 'status'; children: ReactNode }) => (
  <p {...props} className="text-muted text-note" />
)

export const LONGEST_MESSAGE = 2000
