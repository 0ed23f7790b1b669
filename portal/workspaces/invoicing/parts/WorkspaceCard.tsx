import type { ReactNode } from 'react'
import type { Icon } from '#locale/lineIcon.tsx'
import { TitledCard } from '../../shared/page/TitledCard.tsx'

type Props = { title: string; icon?: Icon; description?: string; action?: ReactNode; children: ReactNode }

/** A card with padding for texts and forms. Their layout depends on the width of the card. */
export function WorkspaceCard({ title, icon: Icon, description, action, children }: Props) {
  return (
    <TitledCard
      description={description}
      action={action}
      title={
        <span className="flex items-center gap-2">
          {Icon && <Icon className="size-4 shrink-0 text-muted" />}
          {title}
        </span>
      }
    >
      <div className="@container wrap-anywhere grid grid-cols-1 gap-3 px-4.5 pb-4.5">{children}</div>
    </TitledCard>
  )
}
