import { classNames } from '#core/ui/classNames.ts'
import type { RailState } from './useScrollRail.ts'

const TICKS = Array.from({ length: 29 }, (_, tick) => tick)

function Tick({ distance }: { distance: number }) {
  const here = distance <= 1.5
  const nearness = Math.max(0, 1 - distance / 10)
  return (
    <span
      className={`h-0.5 rounded-full transition-all duration-150 ${here ? 'bg-muted' : 'bg-quiet/70 group-hover/tick:bg-muted'}`}
      style={here ? { width: 6, opacity: 1 } : { width: 3 + 2 * nearness, opacity: 0.25 + 0.55 * nearness }}
    />
  )
}

type Props = { rail: RailState; onJump: (fraction: number) => void; className?: string }

/**
 * Replaces the browser's scroll bar by a column of ticks. Place it beside the scrolling element, inside a positioned
 * parent.
 */
export function ScrollRail({ rail, onJump, className }: Props) {
  if (!rail.overflow) return null
  return (
    <div
      aria-hidden="true"
      className={classNames(
        'mask-y-from-82% absolute inset-y-0 right-1 flex w-2 flex-col transition-opacity duration-300 hover:opacity-100',
        !rail.peek && 'opacity-0',
        className,
      )}
    >
      {TICKS.map((tick) => (
        <button
          key={tick}
          type="button"
          tabIndex={-1}
          onMouseDown={(event) => event.preventDefault()}
          onClick={() => onJump(tick / (TICKS.length - 1))}
          className="group/tick flex min-h-0 flex-1 items-center justify-end"
        >
          <Tick distance={Math.abs(tick + 0.5 - rail.from * TICKS.length)} />
        </button>
      ))}
    </div>
  )
}
