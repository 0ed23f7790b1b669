import type { ReactNode } from 'react'
import { classNames } from '#core/ui/classNames.ts'
import { PageHeading } from '#core/ui/PageHeading.tsx'
import type { Icon } from '#locale/lineIcon.tsx'

type Props = {
  icon: Icon
  title: ReactNode
  subtitle?: ReactNode
  meta?: ReactNode
  /** Include the class `section-page-hero` to show the icon. */
  className?: string
}

export function PageHero({ icon: Icon, title, subtitle, meta, className }: Props) {
  return (
    <div className={classNames('grid min-w-0 grid-cols-[auto_minmax(0,1fr)] items-center', className)}>
      <span className="mr-3.5 in-[.section-page-hero]:grid hidden size-11 low:size-10 place-items-center self-start rounded-[14px] bg-accent-soft text-accent">
        <Icon strokeWidth={1.6} className="size-5.5" />
      </span>
      {/* On a phone only the title is beside the icon, because the subtitle needs the whole width. */}
      <div className="wrap-anywhere col-start-2 max-sm:contents">
        <PageHeading className="col-start-2 text-title low:text-heading">{title}</PageHeading>
        {subtitle && <p className="col-span-2 text-muted max-sm:mt-2 low:text-note">{subtitle}</p>}
        {meta && (
          <div className="col-span-2 mt-1.5 flex flex-wrap items-center gap-x-3 gap-y-1 text-muted text-note">
            {meta}
          </div>
        )}
      </div>
    </div>
  )
}
