import type { ComponentProps, ReactNode } from 'react'
import { ChevronRightIcon } from '#locale/brivokUiIcons.ts'

type Props = Pick<ComponentProps<'button'>, 'onClick' | 'style'> & {
  icon: ReactNode
  name: string
  facts: string
  open: boolean
}

/** A file in a panel's list. A click shows or hides its details. */
export function FileRowButton({ icon, name, facts, open, ...button }: Props) {
  return (
    <button
      type="button"
      aria-expanded={open}
      className="flex w-full items-center gap-2.5 rounded-control p-2 text-left -outline-offset-2 transition-colors hover:bg-hover aria-expanded:bg-hover"
      {...button}
    >
      {icon}
      <span className="min-w-0 flex-1 *:block *:truncate">
        <span title={name} className="font-semibold text-compact">
          {name}
        </span>
        <span className="text-caption text-muted">{facts}</span>
      </span>
      <ChevronRightIcon className={`shrink-0 text-muted transition-transform ${open ? 'rotate-90' : ''}`} />
    </button>
  )
}
