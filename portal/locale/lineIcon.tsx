/*
 * Gives icons a common stroke width of 1.75 and hides them from screen readers, unless the caller
 * passes other values.
 */
import type { ComponentType, SVGProps } from 'react'

type IconProps = Omit<SVGProps<SVGSVGElement>, 'ref'>
export type Icon = ComponentType<IconProps>

/* @__NO_SIDE_EFFECTS__ */
export function createLineIcon(OriginalIcon: Icon): Icon {
  return function LineIcon({ strokeWidth = 1.75, ...props }) {
    // `props` comes last so that a caller's `aria-hidden` replaces the default.
    return <OriginalIcon aria-hidden="true" strokeWidth={strokeWidth} {...props} />
  }
}

/** Creates an icon from one SVG path on a grid of 24 × 24 units. */
/* @__NO_SIDE_EFFECTS__ */
export function createIconFromPath(outline: string): Icon {
  return createLineIcon((props) => (
    <svg aria-hidden="true" data-slot="icon" viewBox="0 0 24 24" fill="none" stroke="currentColor" {...props}>
      <path strokeLinecap="round" strokeLinejoin="round" d={outline} />
    </svg>
  ))
}
