import { classNames } from '#core/ui/classNames.ts'
import type { IconProps } from '#locale/lineIcon.tsx'
import './motion.css'

const FIGURE_EIGHT =
  'M50 50C58 38 66 30 75 30a20 20 0 0 1 0 40C66 70 58 62 50 50S34 30 25 30a20 20 0 0 0 0 40C34 70 42 62 50 50Z'

/** Marks work in progress, in the colour of the text. The style variable `--duration` sets the time of one turn. */
export function InfinityLoader({ className, ...props }: IconProps) {
  return (
    <svg
      aria-hidden="true"
      viewBox="0 0 100 100"
      fill="none"
      className={classNames('size-4 shrink-0', className)}
      {...props}
    >
      <path
        d={FIGURE_EIGHT}
        pathLength={256.589}
        stroke="currentColor"
        strokeWidth={10}
        strokeLinecap="round"
        strokeDasharray="205.27 51.32"
        className="infinity-run origin-center scale-80"
      />
    </svg>
  )
}
