import { withReason } from '#core/api/errors.ts'
import { kitTexts } from '#locale/texts/kit.ts'
import { useTexts } from '#locale/translate.ts'
import { ActionLine } from './ActionLine.tsx'
import { WayOut } from './WayOut.tsx'

type Props = {
  /** A whole sentence that says what failed. Without one, what stands under the line is called earlier data. */
  lead?: string
  /** Its reason follows. */
  error?: unknown
  onRetry: () => unknown
  retryLabel?: string
  className?: string
}

/** Something could not be read, but there is still something to show under it. With nothing to show: `FailedState`. */
export function FailedLine({ lead, error, onRetry, retryLabel, className }: Props) {
  const t = useTexts(kitTexts)
  return (
    <ActionLine
      className={className}
      error={
        <>
          {withReason(lead ?? t('kit.not_refreshed'), error)}
          <WayOut onClick={onRetry}>{retryLabel}</WayOut>
        </>
      }
    />
  )
}
