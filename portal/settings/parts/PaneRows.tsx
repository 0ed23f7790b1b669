import type { ReactNode } from 'react'
import { classNames } from '#core/ui/classNames.ts'

export function PaneRows({ className, children }: { className?: string; children: ReactNode }) {
  return <ul className={classNames('divide-y divide-line empty:hidden', className)}>{children}</ul>
}

type Props = {
  mark?: ReactNode
  title: ReactNode
  /** The muted line under the title. */
  detail?: ReactNode
  /** Pills and buttons; they go under the words where the row is narrow. */
  children?: ReactNode
}

export function PaneRow({ mark, title, detail, children }: Props) {
  return (
    <li className="flex flex-wrap items-center gap-x-3 gap-y-2 py-3 first:pt-0 last:pb-0">
      <div className="flex min-w-0 flex-1 basis-40 items-center gap-3">
        {mark}
        <div className="wrap-anywhere min-w-0">
          <div className="font-semibold text-compact">{title}</div>
          {detail && <div className="text-muted text-note">{detail}</div>}
        </div>
      </div>
      {children && <div className="flex flex-wrap items-center gap-2">{children}</div>}
    </li>
  )
}
