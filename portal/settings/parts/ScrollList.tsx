import type { ReactNode } from 'react'
import { classNames } from '#core/ui/classNames.ts'
import { shadeScrollEdges } from '#kit/lists/shadeScrollEdges.ts'

/**
 * A list in a card. It scrolls if it is taller than `className` allows, and fades out at the bottom while more rows
 * follow.
 */
export function ScrollList({ label, className, children }: { label: string; className: string; children: ReactNode }) {
  return (
    <ul
      ref={shadeScrollEdges}
      aria-label={label}
      // biome-ignore lint/a11y/noNoninteractiveTabindex: the keyboard must be able to scroll it
      tabIndex={0}
      className={classNames(
        'data-more-below:mask-b-from-85% relative -mx-2 divide-y divide-line overflow-y-auto rounded-compact px-2 -outline-offset-2',
        className,
      )}
    >
      {children}
    </ul>
  )
}
