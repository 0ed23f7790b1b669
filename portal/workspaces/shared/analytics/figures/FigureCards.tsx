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
  accent: { tone: 'accent', valueClassName: 'text-fixed-accent' },
} as const

/** In a low window, the pills are beside the figure if they fit. */
const PILLS_BESIDE_FIGURE = 'low:flex low:flex-wrap low:content-start low:items-center low:gap-x-2'

type Props = {
  label: string
  icon: Icon
  value: string
  /** The color of the value and its icon. */
  tone?: keyof typeof TONES
  /** The color of the icon only, for values that are neither good nor bad news. */
  iconTone?: keyof typeof TONES
  /** A second figure, shown in a gray pill. */
  side?: string | false | null
  /**
   * More pills, such as a `PeriodDeltaBadge`. If the card has `onClick`, they must not be interactive, since the whole
   * card is a button.
   */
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

/** Shows several facts as a `hint`, one per line, so that a narrow card does not separate a label from its amount. */
export const FigureFacts = ({ facts }: { facts: Array<string | false | null | undefined> }) =>
  facts
    .flatMap((fact) => fact || [])
    .map((fact, index) => (
      <div key={fact}>
        {index > 0 && <span className="sr-only"> · </span>}
        {fact}
      </div>
    ))

/** Places four cards in a row, or two in a narrow container. With `stacked`, a phone shows one per row. */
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
