import type { ReactNode } from 'react'
import type { Icon } from '#locale/lineIcon.tsx'

export function IconTitle({ icon: Icon, children }: { icon: Icon; children: ReactNode }) {
  return (
    <span className="flex items-center gap-2">
      <Icon className="size-4.5 text-muted" />
      {children}
    </span>
  )
}
