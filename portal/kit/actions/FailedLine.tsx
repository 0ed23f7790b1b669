import { addErrorReason } from '#core/api/errors.ts'
import { kitTexts } from '#locale/texts/kit.ts'
import { useTexts } from '#locale/translate.ts'
import { ActionLine } from './ActionLine.tsx'
import { InlineAction } from './InlineAction.tsx'

type Props = {
  /** A whole sentence that says what failed. By default, it says that the data below is not up to date. */
  lead?: string
  /** The error, whose message is added after `lead`. */
  error?: unknown
  onRetry: () => unknown
  retryLabel?: string
  className?: string
}

/**
 * An error message with a retry button, for a failed request while older data is still shown below. If there is nothing
 * to show, use `FailedState`.
 */
export function FailedLine({ lead, error, onRetry, retryLabel, className }: Props) {
  const t = useTexts(kitTexts)
  return (
    <ActionLine
      className={className}
      error={
        <>
          {addErrorReason(lead ?? t('kit.not_refreshed'), error)}
          <InlineAction onClick={onRetry}>{retryLabel}</InlineAction>
        </>
      }
    />
  )
}
