/*
 * Shows a thin strip with a sliding bar while `active` is true and renders nothing otherwise. No
 * `aria-valuenow` is set, so assistive technology treats the progress as indeterminate.
 */
import { classNames } from '#core/ui/classNames.ts'
import { kitTexts } from '#locale/texts/kit.ts'
import { useTexts } from '#locale/translate.ts'
import '../motion.css'

export function TopProgressBar({ active, className }: { active: boolean; className?: string }) {
  const t = useTexts(kitTexts)
  if (!active) return null
  // With reduced motion, the bar fills the strip at lower opacity.
  return (
    <div
      role="progressbar"
      aria-busy="true"
      aria-label={t('kit.updating')}
      className={classNames('h-0.5 w-full overflow-hidden bg-accent/10', className)}
    >
      <div className="progress-slide h-full w-3/10 rounded-full bg-accent motion-reduce:w-full motion-reduce:opacity-65" />
    </div>
  )
}
