import type { CSSProperties, ReactNode } from 'react'
import { Card } from '#core/ui/Card.tsx'
import { classNames } from '#core/ui/classNames.ts'
import { SkeletonBlock } from '#kit/loading/skeletonShapes.tsx'
import { MISSING } from '#locale/formatNumbers.ts'
import type { Icon } from '#locale/lineIcon.tsx'

export type StatTone = 'green' | 'red' | 'amber' | 'violet' | 'blue' | 'teal' | 'rose' | 'accent' | 'neutral'

/** The colors of the tones that express a state. All other tones are gray, like the label. */
const TONES: Partial<Record<StatTone, string>> = {
  green: 'text-ok',
  red: 'text-bad',
  amber: 'text-warn',
  accent: 'text-fixed-accent',
}

type Props = {
  label: ReactNode
  /** Undefined while the value is loading, null if it cannot be loaded. */
  value: string | number | null | undefined
  /** A short text in small type beside the value. */
  beside?: ReactNode
  detail?: ReactNode
  tone?: StatTone
  icon?: Icon
  /** For a value with its own color. */
  valueClassName?: string
  className?: string
}

export function StatTile({
  label,
  value,
  beside,
  detail,
  tone = 'neutral',
  icon: Icon,
  valueClassName,
  className,
}: Props) {
  const figure = String(value ?? MISSING)
  return (
    <Card
      className={classNames(
        '@container min-w-0 space-y-0.5 px-4.5 py-3.5 text-left max-sm:p-3 low:space-y-0 low:px-4 low:py-2',
        className,
      )}
    >
      <div className="flex gap-2 text-compact text-muted low:basis-full">
        <span className={classNames('flex h-lh shrink-0 items-center', TONES[tone])}>
          {Icon ? <Icon /> : <span className="size-1.75 rounded-full bg-current" />}
        </span>
        <span title={typeof label === 'string' ? label : undefined} className="min-w-0 break-words sm:truncate">
          {label}
        </span>
      </div>
      <div
        title={value === undefined ? undefined : figure}
        // Make the digits of very large amounts smaller, so that the amount fits on one line. If it still does not fit,
        // let it wrap: a truncated amount would look like a smaller one.
        style={{ '--fit': `${Math.min(11, 180 / figure.length)}cqi` } as CSSProperties}
        className={classNames(
          'wrap-break-word font-bold tabular-nums text-[length:clamp(11px,var(--fit)/var(--tile-span,1),var(--largest,24px))] leading-8 tracking-tight low:leading-6.5 low:[--largest:20px]',
          valueClassName,
        )}
      >
        {value === undefined ? <SkeletonBlock className="my-2 h-4 w-16 animate-pulse" /> : <span>{figure}</span>}
        {beside && <span className="ml-2 font-medium text-note tracking-normal">{beside}</span>}
      </div>
      {detail && <div className="text-muted text-note low:contents">{detail}</div>}
    </Card>
  )
}
