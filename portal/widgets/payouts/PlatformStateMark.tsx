/*
 * Draws the round marks that show a payout state: a small disc with an icon, and a platform logo
 * with that disc on its corner. Both take their colors from `stateStyle`, so they match the other
 * calendar views.
 */
import type { CalendarPlatformEntry } from '#core/api/treasuryRecords.ts'
import { PlatformBadge } from '#core/platforms/PlatformBadge.tsx'
import { platformInitials } from '#locale/platformLogos.ts'
import { stateStyle } from './calendarStates.ts'

export function StateDisc({ state, className = '' }: { state: string; className?: string }) {
  // An unknown state gets the neutral icon. The capital in `Icon` matters, because JSX reads
  // lowercase names as HTML tags.
  const { icon: Icon, dot } = stateStyle(state)
  return (
    <span className={`grid size-4.25 shrink-0 place-items-center rounded-full text-surface ${dot} ${className}`}>
      <Icon strokeWidth={2.5} className="size-3" />
    </span>
  )
}

/**
 * The logo of a platform with the state of its payout. Hidden from screen readers, which read the label of the parent.
 */
export const PlatformStateMark = ({ entry }: { entry: CalendarPlatformEntry }) => (
  <span
    aria-hidden="true"
    className={`relative grid size-10.5 shrink-0 place-items-center rounded-full border-[2.5px] bg-white text-black/70 text-pill ${stateStyle(entry.estado).ring}`}
  >
    <PlatformBadge platform={entry.codigo} size={22} framed={false} fallback={platformInitials(entry.nombre)} />
    <StateDisc state={entry.estado} className="absolute -right-1 -bottom-1 ring-2 ring-surface" />
  </span>
)
