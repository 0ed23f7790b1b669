import { type ReactNode, useState } from 'react'
import { ChevronRightIcon } from '#locale/brivokUiIcons.ts'

type Props = { summary: ReactNode; startsOpen: boolean; children: ReactNode }

/** A collapsible part of a form. It expands if one of its fields is invalid, so that the user can see the error. */
export function CollapsibleSection({ summary, startsOpen, children }: Props) {
  const [open] = useState(startsOpen)
  return (
    <details
      open={open}
      onInvalidCapture={({ currentTarget }) => {
        currentTarget.open = true
      }}
      className="group/fold"
    >
      <summary className="touch-target flex w-fit cursor-pointer list-none items-center gap-1.5 rounded-sm font-semibold text-compact">
        <ChevronRightIcon className="size-4 shrink-0 text-muted transition-transform group-open/fold:rotate-90" />
        {summary}
      </summary>
      <div className="mt-3 grid grid-cols-1 gap-3">{children}</div>
    </details>
  )
}
