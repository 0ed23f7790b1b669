import { asNumber, clamp } from '#base/values.ts'
import { classNames } from '#core/ui/classNames.ts'

const FILLS = { accent: 'bg-fixed-accent', ok: 'bg-ok', warn: 'bg-warn', bad: 'bg-bad' }
const PART = 'transition-[width] duration-500'

type Props = {
  /** The accessible name. */
  label: string
  /** The finished share, in per cent. */
  done: number
  /**
   * A second share, in per cent, for example proposed or running work. It has the warning color and follows `done`.
   * Both together are at most 100.
   */
  waiting?: number
  /** The color of `done`. */
  tone?: keyof typeof FILLS
  /** Read by screen readers in place of `done`, which is limited to the range from 0 to 100. */
  valueText?: string
  className?: string
}

export function ProgressBar({ label, done, waiting, tone = 'accent', valueText, className }: Props) {
  const first = clamp(asNumber(done) ?? 0, 0, 100)
  const second = clamp(asNumber(waiting) ?? 0, 0, 100 - first)
  return (
    <div
      role="progressbar"
      aria-label={label}
      aria-valuemin={0}
      aria-valuemax={100}
      aria-valuenow={first}
      aria-valuetext={valueText}
      className={classNames('flex h-1.5 overflow-hidden rounded-full bg-ink/7', className)}
    >
      <div style={{ width: `${first}%` }} className={classNames(PART, FILLS[tone])} />
      <div style={{ width: `${second}%` }} className={classNames(PART, 'bg-warn/60')} />
    </div>
  )
}
