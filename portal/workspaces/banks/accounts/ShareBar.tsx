import { classNames } from '#core/ui/classNames.ts'

const LEAST_WIDTH = 4

/** Only a picture of the percentage beside it. Without a share it keeps its place, so that neighbours line up. */
export function ShareBar({ share, className }: { share: number; className?: string }) {
  return (
    <span aria-hidden="true" className={classNames('block h-1 rounded-full', share > 0 && 'bg-ink/7', className)}>
      {share > 0 && (
        <span style={{ width: `${Math.max(LEAST_WIDTH, share)}%` }} className="block h-full rounded-full bg-accent" />
      )}
    </span>
  )
}
