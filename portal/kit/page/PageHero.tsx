import type { ReactNode } from 'react'
import { classNames } from '#core/ui/classNames.ts'
import type { Icon } from '#locale/lineIcon.tsx'

type Props = {
  icon: Icon
  title: ReactNode
  subtitle?: ReactNode
  meta?: ReactNode
  /** With `section-page-hero` the icon shows, in its chip. */
  className?: string
}

export function PageHero({ icon: Drawing, title, subtitle, meta, className }: Props) {
  return (
    <div className={classNames('flex min-w-0 items-center gap-3.5', className)}>
      <span className="in-[.section-page-hero]:grid hidden size-11 shrink-0 place-items-center self-start rounded-[14px] bg-accent-soft text-accent">
        <Drawing strokeWidth={1.6} className="size-5.5" />
      </span>
      <div className="wrap-anywhere min-w-0">
        <h1 className="text-title">{title}</h1>
        {subtitle && <p className="text-muted">{subtitle}</p>}
        {meta && <div className="mt-1.5 flex flex-wrap items-center gap-x-3 gap-y-1 text-muted text-note">{meta}</div>}
      </div>
    </div>
  )
}
