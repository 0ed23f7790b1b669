import type { ComponentProps, ReactNode } from 'react'
import { Pager } from '#kit/lists/Pager.tsx'
import { PICK_ROW } from '../parts/PickList.tsx'

/** A list of clickable records that fills a card from edge to edge. */
export const RecordList = ({ children }: { children: ReactNode }) => (
  <ul className="divide-y border-t last:[&>:last-child>button]:rounded-b-card">{children}</ul>
)

type Props = Pick<ComponentProps<'button'>, 'onClick' | 'disabled' | 'children'> & {
  chosen?: boolean
  /** A state or an amount at the end of the first line. */
  end?: ReactNode
  secondLine?: ReactNode
}

export function RecordListItem({ chosen, end, secondLine, children, ...button }: Props) {
  return (
    <li>
      <button
        type="button"
        aria-current={chosen || undefined}
        {...button}
        className={`${PICK_ROW} space-y-0.5 disabled:opacity-50`}
      >
        <span className="flex items-start justify-between gap-3">
          <span className={secondLine ? 'min-w-0 font-semibold' : 'min-w-0'}>{children}</span>
          {end && <span className="figures flex shrink-0 whitespace-nowrap">{end}</span>}
        </span>
        {secondLine && <span className="grid grid-cols-1 gap-0.5 text-muted text-note">{secondLine}</span>}
      </button>
    </li>
  )
}

/** A pager at the bottom of a card. */
export const CardPager = (pager: ComponentProps<typeof Pager>) => (
  <Pager {...pager} className="border-t px-4.5 py-2.5" />
)
