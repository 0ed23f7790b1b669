import { classNames } from '#core/ui/classNames.ts'

const MIN_WIDTH = 4

/**
 * A bar that illustrates a percentage. At 0 %, the bar is invisible but keeps its space, so that neighboring cards stay
 * aligned.
 */
export function ShareBar({ share, className }: { share: number; className?: string }) {
  return (
    <span aria-hidden="true" className={classNames('block h-1 rounded-full', share > 0 && 'bg-ink/7', className)}>
      {share > 0 && (
        <span style={{ width: `${Math.max(MIN_WIDTH, share)}%` }} className="block h-full rounded-full bg-accent" />
      )}
    </span>
  )
}
