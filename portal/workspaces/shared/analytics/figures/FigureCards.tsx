import type { ReactNode } from 'react'
import { classNames } from '#core/ui/classNames.ts'
import { Pill } from '#core/ui/Pill.tsx'
import { StatTile } from '#kit/page/StatTile.tsx'
import type { Icon } from '#locale/lineIcon.tsx'
import { TileButton } from '../../page/TileButton.tsx'

const TONES = {
  ok: { tone: 'green', valueClassName: 'text-ok' },
  warn: { tone: 'amber', valueClassName: 'text-warn' },
  bad: { tone: 'red', valueClassName: 'text-bad' },
  accent: { tone: 'accent', valueClassName: 'text-accent' },
} as const

/** In a low window, where they fit. */
const PILLS_BESIDE_FIGURE = 'low:flex low:flex-wrap low:content-start low:items-center low:gap-x-2'

type Props = {
  label: string
  icon: Icon
  value: string
  /** Of the value and its icon. */
  tone?: keyof typeof TONES
  /** Of the icon alone, where the value itself is neither good nor bad news. */
  iconTone?: keyof typeof TONES
  /** A second figure, in a grey pill. */
  side?: string | false | null
  /** Further pills, such as a `PeriodDeltaBadge`. On a card that is a button they must not be controls. */
  badge?: ReactNode
  hint?: ReactNode
  /** Makes the whole card a button. */
  onClick?: () => void
  pressed?: boolean
}

export function FigureCard({ label, tone, iconTone, side, badge, hint, onClick, pressed, ...figure }: Props) {
  const detail = (
    <div className="grid gap-1.5 tabular-nums low:contents">
      <div className="flex flex-wrap gap-1.5 empty:hidden low:[&_span]:h-4.5">
        {badge}
        {side && <Pill>{side}</Pill>}
      </div>
      {hint && <div className="low:basis-full low:leading-4">{hint}</div>}
    </div>
  )
  const tile = {
    ...figure,
    label: <span className="whitespace-normal">{label}</span>,
    ...(iconTone && { tone: TONES[iconTone].tone }),
    ...(tone && TONES[tone]),
    detail,
    className: PILLS_BESIDE_FIGURE,
  }
  return onClick ? <TileButton {...tile} onClick={onClick} pressed={pressed} /> : <StatTile {...tile} />
}

/** A hint of several facts: a line for each, or a narrow card would part a word from its amount. */
export const FigureFacts = ({ facts }: { facts: Array<string | false | null | undefined> }) =>
  facts
    .flatMap((fact) => fact || [])
    .map((fact, index) => (
      <div key={fact}>
        {index > 0 && <span className="sr-only"> · </span>}
        {fact}
      </div>
    ))

/** Four in a row where there is room, else two; if `stacked`, one under the other on a telephone. */
export const FigureCards = ({ stacked, children }: { stacked?: boolean; children: ReactNode }) => (
  <div
    className={classNames(
      'grid @4xl:grid-cols-4 grid-cols-2 @3xl:gap-4.5 gap-3.5 low:gap-2.5',
      stacked && '@max-md:grid-cols-1',
    )}
  >
    {children}
  </div>
)
