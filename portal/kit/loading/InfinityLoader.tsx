import type { ComponentProps } from 'react'
import { classNames } from '#core/ui/classNames.ts'
import '../motion.css'

const FIGURE_EIGHT =
  'M50 50C58 38 66 30 75 30a20 20 0 0 1 0 40C66 70 58 62 50 50S34 30 25 30a20 20 0 0 0 0 40C34 70 42 62 50 50Z'
const FRAMES = 48

const frames = Array.from(
  { length: FRAMES },
  (_, frame) => `<use href="#a" x="${100 * frame}" stroke-dashoffset="${frame}"/>`,
)
const FILM = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${100 * FRAMES} 100" fill="none" stroke="black" stroke-width="10" stroke-linecap="round" stroke-dasharray="${0.8 * FRAMES} ${0.2 * FRAMES}"><defs><path id="a" d="${FIGURE_EIGHT}" pathLength="${FRAMES}" transform="translate(10 10) scale(.8)"/></defs>${frames.join('')}</svg>`

// CSS shows one frame of the animation after the other. Animating the SVG path itself would make the browser lay out
// and paint the whole page sixty times a second.
const STRIP = {
  width: `${100 * FRAMES}%`,
  // Chrome before version 120 needs the prefix.
  WebkitMask: `url("data:image/svg+xml,${encodeURIComponent(FILM)}") 0 0 / 100% 100%`,
  animationTimingFunction: `steps(${FRAMES})`,
}

/**
 * Shows that work is in progress, in the color of the text. The style variable `--duration` sets the time of one loop.
 */
export function InfinityLoader({ className, ...props }: ComponentProps<'span'>) {
  return (
    <span aria-hidden="true" className={classNames('block size-4 shrink-0 overflow-clip', className)} {...props}>
      <span style={STRIP} className="infinity-run block h-full bg-current forced-color-adjust-none" />
    </span>
  )
}
