import type { ReactNode } from 'react'
import { classNames } from '#core/ui/classNames.ts'

// Tiles are side by side only if nine digits and the cents fit into each of them. They then share their grid rows, so
// that the figures stay aligned when a label wraps.
const COLUMNS = {
  2: '@md:grid-cols-2 @md:*:row-span-3 @md:*:grid @md:*:grid-cols-1 @md:*:grid-rows-subgrid @md:*:gap-y-0',
  3: '@xl:grid-cols-3 @xl:*:row-span-3 @xl:*:grid @xl:*:grid-cols-1 @xl:*:grid-rows-subgrid @xl:*:gap-y-0',
}
const TONES = { ok: 'text-ok', accent: 'text-accent' }

/** A group of tiles. In a narrow card, each becomes a line with the label at the left and the figure at the right. */
export function SummaryTiles({ columns = 2, children }: { columns?: keyof typeof COLUMNS; children: ReactNode }) {
  return <dl className={classNames('grid grid-cols-1 gap-2', COLUMNS[columns])}>{children}</dl>
}

type Props = {
  label: string
  value: string
  detail?: ReactNode
  /** The color of the figure. */
  tone?: keyof typeof TONES
  /** Whether to highlight this tile, because its figure is the result of the others, such as the final balance. */
  outcome?: boolean
}

export function SummaryTile({ label, value, detail, tone, outcome }: Props) {
  return (
    <div
      className={classNames(
        'flex flex-wrap content-start items-baseline justify-between gap-x-3 rounded-control px-3 py-2.5',
        outcome ? 'bg-accent-soft' : 'bg-soft',
      )}
    >
      <dt className="wrap-normal flex-1 text-muted text-pill uppercase tracking-wide">{label}</dt>
      <dd
        className={classNames(
          'figures max-w-full overflow-x-auto font-bold @max-sm:text-reading text-heading',
          tone && TONES[tone],
        )}
      >
        {value}
      </dd>
      {detail && <dd className="basis-full text-muted text-note">{detail}</dd>}
    </div>
  )
}
