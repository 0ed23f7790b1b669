import { classNames } from '#core/ui/classNames.ts'
import { ProgressBar } from '#kit/page/ProgressBar.tsx'
import { progressTone, TONE_TEXT } from './closeTones.ts'

/** The minimum length of the bar in per cent, so that its color is visible even at 0 %. */
const MIN_BAR_PERCENT = 4

export function ClosingProgress({ label, percent }: { label: string; percent: number }) {
  const tone = progressTone(percent)
  const percentText = `${percent} %`
  return (
    <div className="grid gap-1.5">
      <div className="flex items-baseline justify-between gap-3 text-compact">
        <span className="text-muted">{label}</span>
        <span className={classNames('figures whitespace-nowrap font-bold', TONE_TEXT[tone])}>{percentText}</span>
      </div>
      <ProgressBar label={label} done={Math.max(MIN_BAR_PERCENT, percent)} tone={tone} valueText={percentText} />
    </div>
  )
}
