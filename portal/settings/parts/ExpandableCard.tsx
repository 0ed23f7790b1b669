import { type ReactNode, useState } from 'react'
import { IconButton } from '#core/ui/Button.tsx'
import { classNames } from '#core/ui/classNames.ts'
import { ChevronDownIcon } from '#locale/brivokUiIcons.ts'
import type { Icon } from '#locale/lineIcon.tsx'
import { nonBlankTexts, trimmedText } from '#messages/cards/parts/cardValues.ts'

type Props = {
  icon: Icon
  /** Whether the assistant uses this item. */
  active: boolean
  title: string
  pills: ReactNode
  /** Muted lines under the title. */
  lines: Array<string | false | null | undefined>
  controls?: ReactNode
  labels: { show: string; hide: string }
  /** Shown next to the controls. Below a long text, nobody would see that an action has failed. */
  message?: ReactNode
  /** Whether the card is open at first. */
  startsOpen?: boolean
  className?: string
  /** Rendered only while the card is open. */
  children: ReactNode
}

/** A card for something that the assistant knows or has built. It can be opened to see the content, such as code. */
export function ExpandableCard({
  icon: Icon,
  active,
  title,
  pills,
  lines,
  controls,
  labels,
  message,
  startsOpen = false,
  className,
  children,
}: Props) {
  const [open, setOpen] = useState(startsOpen)
  // If the card is narrow, the controls move below the text.
  const hasControls = Boolean(controls)
  const toggleProps = { 'aria-expanded': open, onClick: () => setOpen(!open) }
  return (
    <article
      aria-label={title}
      data-open={open || undefined}
      className={classNames('@container flex min-w-0 flex-col gap-3', className)}
    >
      <div className="grid grid-cols-[auto_minmax(0,1fr)_auto] items-start gap-x-3 gap-y-2">
        <span
          className={classNames(
            'grid size-8 place-items-center rounded-compact',
            active ? 'bg-accent-soft text-accent' : 'bg-soft text-muted',
          )}
        >
          <Icon className="size-4.5" />
        </span>
        <button
          type="button"
          {...toggleProps}
          className={classNames(
            'wrap-anywhere grid grid-cols-1 gap-1 rounded-compact text-left',
            hasControls && '@max-md:col-span-2',
          )}
        >
          <span className="flex flex-wrap items-center gap-1.5">
            <span className="mr-0.5 font-semibold text-compact">{trimmedText(title)}</span>
            {pills}
          </span>
          {nonBlankTexts(lines).map((line) => (
            <span key={line} className="text-muted text-note">
              {line}
            </span>
          ))}
        </button>
        <div className={classNames('flex items-center justify-end gap-2', hasControls && '@max-md:col-span-full')}>
          {controls}
          <IconButton
            {...toggleProps}
            label={open ? labels.hide : labels.show}
            title={open ? labels.hide : labels.show}
          >
            <ChevronDownIcon className={classNames('transition-transform', open && 'rotate-180')} />
          </IconButton>
        </div>
      </div>
      {message}
      {open && <div className="flex min-w-0 flex-col gap-3 border-line border-t pt-3">{children}</div>}
    </article>
  )
}
