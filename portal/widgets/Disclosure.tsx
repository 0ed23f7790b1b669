/*
 * Builds on the browser's `details` element, so opening and closing needs no React state.
 */
import type { ReactNode } from 'react'
import { classNames } from '#core/ui/classNames.ts'
import { ChevronRightIcon } from '#locale/brivokUiIcons.ts'

/** A line of text that shows or hides the details below it. */
export function Disclosure(props: { summary: string; className?: string; children: ReactNode }) {
  // The chevron turns through the named group `details`, which follows the element's `open`
  // attribute. The children stay mounted while they are hidden.
  return (
    <details className={classNames('group/details text-caption text-muted', props.className)}>
      <summary className="touch-target flex w-fit list-none items-center gap-1 rounded-sm py-1 hover:text-ink">
        <ChevronRightIcon className="size-3.5 transition-transform group-open/details:rotate-90" />
        {props.summary}
      </summary>
      {props.children}
    </details>
  )
}
