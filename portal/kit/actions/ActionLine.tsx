import { type ReactNode, useState } from 'react'
import { announceToScreenReaders } from '#base/announceToScreenReaders.ts'
import { bringIntoView } from '#base/bringIntoView.ts'
import { IconButton } from '#core/ui/Button.tsx'
import { classNames } from '#core/ui/classNames.ts'
import { AlertCircleIcon, CheckCircleIcon, CloseIcon } from '#locale/brivokUiIcons.ts'
import { kitTexts } from '#locale/texts/kit.ts'
import { useTexts } from '#locale/translate.ts'
import { InfinityLoader } from '../loading/InfinityLoader.tsx'

const VARIANTS = {
  busy: { Icon: InfinityLoader, role: 'status', colors: 'bg-soft text-muted' },
  error: { Icon: AlertCircleIcon, role: 'alert', colors: 'bg-bad-soft text-bad' },
  notice: { Icon: CheckCircleIcon, role: 'status', colors: 'bg-ok-soft text-ok' },
}

type Props = {
  notice?: ReactNode
  error?: ReactNode
  busy?: boolean
  /** The text while `busy`. Omit it if the button already shows that the action is running. */
  busyLabel?: string
  dismiss?: () => void
  dismissLabel?: string
  /** Scrolls the message into view when it appears, for messages that may be far from the button. */
  scrollIntoView?: boolean
  className?: string
}

/**
 * Shows near a button that its action is running, has failed or has succeeded. When the next action starts, the last
 * message is hidden but keeps its space, so that the rows below do not move under the pointer.
 */
export function ActionLine({
  notice,
  error,
  busy,
  busyLabel,
  dismiss,
  dismissLabel,
  scrollIntoView,
  className,
}: Props) {
  const t = useTexts(kitTexts)
  const outcome = error || notice
  const [lastOutcome, setLastOutcome] = useState(outcome)
  if (!busy && outcome !== lastOutcome) setLastOutcome(outcome)
  const text = busy ? busyLabel : outcome
  const isPlaceholder = !text
  if (isPlaceholder && !(busy && lastOutcome)) return null
  const { Icon, role, colors } = busy ? VARIANTS.busy : VARIANTS[error ? 'error' : 'notice']
  return (
    <div
      key={isPlaceholder ? 'space' : role}
      ref={scrollIntoView && !busy ? bringIntoView : undefined}
      role={isPlaceholder ? undefined : role}
      className={classNames(
        'flex scroll-mb-4 items-start gap-2 rounded-control px-3 py-2 text-compact',
        colors,
        isPlaceholder && 'invisible',
        className,
      )}
    >
      <Icon className="mt-px size-4" />
      <div ref={role === 'status' ? announceToScreenReaders : undefined} className="wrap-anywhere min-w-0 flex-1">
        {text || lastOutcome}
      </div>
      {dismiss && (isPlaceholder || !busy) && (
        <IconButton
          label={dismissLabel ?? t('kit.dismiss')}
          onClick={() => dismiss()}
          className="-my-0.75 -mr-1.5 size-6 text-current [&_svg]:size-3.5"
        >
          <CloseIcon />
        </IconButton>
      )}
    </div>
  )
}
