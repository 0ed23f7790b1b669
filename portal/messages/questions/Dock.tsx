import type { ComponentProps, ReactNode } from 'react'
import { classNames } from '#core/ui/classNames.ts'
import { ChevronUpIcon } from '#locale/brivokUiIcons.ts'

/** Removes the border, the background and the padding of a card that is shown above the composer. */
export const NO_FRAME_IN_DOCK = 'in-data-dock:border-0 in-data-dock:bg-transparent in-data-dock:p-0'

/** A box that floats above the composer while the agent waits for the user, or works through a plan. */
export function Dock({ className, ...props }: ComponentProps<'section'>) {
  const boxClass = 'animate-pop-in overflow-hidden rounded-card bg-surface shadow-float'
  return <section data-dock="" className={classNames(boxClass, className)} {...props} />
}

type HeaderProps = {
  title: string
  subtitle?: string | false
  /** Shown at the end of the row. */
  children?: ReactNode
  /** Undefined if the user cannot fold the dock. */
  fold?: { open: boolean; bodyId: string; onToggle: () => void }
}

const ROW = 'flex min-h-11 w-full items-center gap-3 px-4 py-2.5 text-left'

export function DockHeader({ title, subtitle, fold, children }: HeaderProps) {
  const overflowClass = fold?.open === false ? 'truncate' : 'wrap-anywhere'
  const content = (
    <>
      <span className="min-w-0 flex-1">
        <span className={classNames('block font-semibold', overflowClass)}>{title}</span>{' '}
        {subtitle && <span className={classNames('block text-muted text-note', overflowClass)}>{subtitle}</span>}
      </span>
      {children}
    </>
  )
  if (!fold) return <div className={ROW}>{content}</div>
  return (
    <button
      type="button"
      aria-expanded={fold.open}
      aria-controls={fold.bodyId}
      onClick={fold.onToggle}
      className={classNames(ROW, 'rounded-card -outline-offset-2 group/fold')}
    >
      {content}
      <ChevronUpIcon className="text-muted transition group-hover/fold:text-ink group-aria-expanded/fold:rotate-180" />
    </button>
  )
}
