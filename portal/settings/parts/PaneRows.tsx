/*
 * Lays out the rows of a settings pane as a divided list, and draws a placeholder for the time
 * before the rows are loaded. `PaneRow` renders a list item, so it belongs inside `PaneRows`.
 */
import type { ReactNode } from 'react'
import { classNames } from '#core/ui/classNames.ts'
import { repeat, Skeleton, SkeletonBlock } from '#kit/loading/skeletonShapes.tsx'
import { commonTexts } from '#locale/texts/common.ts'
import { useTexts } from '#locale/translate.ts'

export function PaneRows({ className, children }: { className?: string; children: ReactNode }) {
  // A list without rows is hidden, so it adds no gap in a parent that spaces its children.
  return <ul className={classNames('divide-y divide-line empty:hidden', className)}>{children}</ul>
}

type Props = {
  mark?: ReactNode
  title: ReactNode
  /** The muted line under the title. */
  detail?: ReactNode
  /** Pills and buttons. In a narrow row, they move below the text. */
  children?: ReactNode
  /** Content below the row in full width, such as an open form or an error. */
  below?: ReactNode
}

export function PaneRow({ mark, title, detail, children, below }: Props) {
  // The text asks for more width when there is a `mark`. If the pills and buttons no longer fit
  // beside that width, they wrap, while `below` takes a full line of its own.
  return (
    <li className="flex flex-wrap items-center gap-x-3 gap-y-2 py-3 first:pt-0 last:pb-0">
      <div className={classNames('flex min-w-0 flex-1 items-center gap-3', mark ? 'basis-60' : 'basis-40')}>
        {mark}
        <div className="wrap-anywhere min-w-0">
          <div className="font-semibold text-compact">{title}</div>
          {detail && <div className="text-muted text-note">{detail}</div>}
        </div>
      </div>
      {children && <div className="flex flex-wrap items-center gap-2">{children}</div>}
      {below && <div className="flex w-full min-w-0 flex-col gap-3">{below}</div>}
    </li>
  )
}

export function PaneRowsSkeleton({ rows = 2, label }: { rows?: number; label?: string }) {
  const t = useTexts(commonTexts)
  // Without a `label`, the shared loading text is used.
  return (
    <Skeleton label={label ?? t('c.cargando')} className="grid content-start gap-6">
      {repeat(rows, () => (
        <div className="min-w-0 space-y-2">
          <SkeletonBlock className="w-40" />
          <SkeletonBlock className="h-2.5 w-64" />
        </div>
      ))}
    </Skeleton>
  )
}
