import { type MouseEvent, type ReactNode, useState } from 'react'
import { bringIntoView } from '#base/bringIntoView.ts'
import { Pill } from '#core/ui/Pill.tsx'
import { ChevronDownIcon } from '#locale/brivokUiIcons.ts'
import { stopAutoScroll } from '../scrollEvents.ts'
import { TranscriptIcon } from '../TranscriptIcon.tsx'

type Props = { icon: ReactNode; label: string; count: number; summary: string; children: ReactNode }

export function FoldedFooter({ icon, label, count, summary, children }: Props) {
  const [open, setOpen] = useState(false)

  function toggle(event: MouseEvent) {
    if (!open) stopAutoScroll(event.currentTarget)
    setOpen(!open)
  }

  return (
    <div data-folded-footer="" className="min-w-0 [[data-folded-footer]+&]:-mt-2.5">
      <button
        type="button"
        aria-expanded={open}
        onClick={toggle}
        className="touch-target group/fold flex min-h-7 max-w-full items-center gap-2 rounded-compact text-muted text-note"
      >
        <span className="flex *:size-5.5! *:rounded-md! [&_svg]:size-3.5!">
          <TranscriptIcon>{icon}</TranscriptIcon>
        </span>
        <span className="shrink-0 font-semibold transition-colors group-hover/fold:text-ink">{label}</span>{' '}
        <Pill className="figures h-4.5 px-1.5">{count}</Pill> <span className="truncate">{summary}</span>
        <ChevronDownIcon className="size-3.5 transition-transform group-aria-expanded/fold:rotate-180" />
      </button>
      {open && (
        <ul ref={bringIntoView} className="scroll-mt-10 my-2 flex max-w-160 animate-fade-in flex-col gap-2.5 sm:pl-7.5">
          {children}
        </ul>
      )}
    </div>
  )
}
