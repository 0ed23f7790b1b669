import { type ReactNode, useId } from 'react'
import { focusAncestorOnRemoval } from '#base/focusAncestorOnRemoval.ts'
import { classNames } from '#core/ui/classNames.ts'

type HeadingProps = {
  title: ReactNode
  description?: ReactNode
  /** An icon or a logo, shown in a tile. */
  mark?: ReactNode
  /** A pill or a single button, shown on the right. */
  aside?: ReactNode
}

export function PaneHeading({ title, description, mark, aside, id }: HeadingProps & { id?: string }) {
  return (
    <div className="flex items-start gap-3">
      {mark && (
        <span className="grid size-10 shrink-0 place-items-center rounded-control bg-soft text-muted [&_svg]:size-5">
          {mark}
        </span>
      )}
      <div className="wrap-anywhere min-w-0 flex-1 self-center">
        <h3 id={id} className="font-semibold text-card">
          {title}
        </h3>
        {description && <p className="mt-0.5 text-muted text-note">{description}</p>}
      </div>
      {aside}
    </div>
  )
}

/** A card for one topic of a pane. */
export function PaneCard({
  className,
  children,
  ...heading
}: HeadingProps & { className?: string; children?: ReactNode }) {
  const id = useId()
  return (
    <section
      ref={focusAncestorOnRemoval}
      aria-labelledby={id}
      className={classNames('flex min-w-0 flex-col gap-4 rounded-card border border-line bg-surface p-4.5', className)}
    >
      <PaneHeading {...heading} id={id} />
      {children}
    </section>
  )
}

/** Places cards side by side if the pane is wide enough for two. */
export function PaneGrid({ className, children }: { className?: string; children: ReactNode }) {
  return (
    <div className="@container">
      <div className={classNames('grid @2xl:grid-cols-2 items-start gap-4', className)}>{children}</div>
    </div>
  )
}
