import type { ReactNode } from 'react'
import { NoticeIcon } from '#locale/brivokUiIcons.ts'
import type { Icon } from '#locale/lineIcon.tsx'

type Props = { icon?: Icon; children: ReactNode }

/** A muted line for a remark, or for an empty result. */
export function CardNote({ icon: Icon, children }: Props) {
  return (
    <p className="flex gap-2 text-muted text-note">
      {Icon && <Icon className="mt-px" />}
      <span>{children}</span>
    </p>
  )
}

/** A warning that figures are missing or wrong. */
export function CardWarning({ icon: Icon = NoticeIcon, children }: Props) {
  return (
    <div role="status" className="flex gap-2 rounded-control bg-warn-soft px-3 py-2.5 text-note text-warn">
      <Icon className="mt-px" />
      <div className="min-w-0 space-y-1">{children}</div>
    </div>
  )
}
