import { keepPlace } from '#base/lostFocus.ts'
import { withReason } from '#core/api/errors.ts'
import { commonTexts } from '#locale/texts/common.ts'
import { kitTexts } from '#locale/texts/kit.ts'
import { useTexts } from '#locale/translate.ts'
import { ActionLine } from './ActionLine.tsx'

type LinkProps = { onClick: () => unknown; children?: string }

/** A way out at the end of a sentence that tells of a failure. A margin would indent it on a line of its own. */
export function RetryLink({ onClick, children }: LinkProps) {
  const t = useTexts(commonTexts)
  return (
    <>
      {' '}
      <button
        ref={keepPlace}
        type="button"
        onClick={() => onClick()}
        className="touch-target rounded-sm font-semibold underline"
      >
        {children ?? t('c.volver_intentar')}
      </button>
    </>
  )
}

type Props = {
  /** A whole sentence that says what failed. Without one, what stands under the line is called earlier figures. */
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
          <RetryLink onClick={onRetry}>{retryLabel}</RetryLink>
        </>
      }
    />
  )
}
