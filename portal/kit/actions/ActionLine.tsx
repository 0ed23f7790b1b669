import type { ReactNode } from 'react'
import { bringIntoView } from '#base/bringIntoView.ts'
import { IconButton } from '#core/ui/Button.tsx'
import { classNames } from '#core/ui/classNames.ts'
import { AlertCircleIcon, CheckCircleIcon, CloseIcon } from '#locale/brivokUiIcons.ts'
import { kitTexts } from '#locale/texts/kit.ts'
import { useTexts } from '#locale/translate.ts'
import { InfinityLoader } from '../loading/InfinityLoader.tsx'

const MOODS = {
  busy: { Mark: InfinityLoader, role: 'status', look: 'bg-soft text-muted' },
  error: { Mark: AlertCircleIcon, role: 'alert', look: 'bg-bad-soft text-bad' },
  notice: { Mark: CheckCircleIcon, role: 'status', look: 'bg-ok-soft text-ok' },
}

type Props = {
  notice?: ReactNode
  error?: ReactNode
  busy?: boolean
  /** What the line says while busy. Leave it out where the button already says it. */
  busyLabel?: string
  dismiss?: () => void
  dismissLabel?: string
  /** For a line that may stand far from the button, or below what is in sight: it scrolls to itself. */
  comesIntoView?: boolean
  className?: string
}

/** Says how an action went, where it was taken. Draws nothing while there is nothing to say. */
export function ActionLine({ notice, error, busy, busyLabel, dismiss, dismissLabel, comesIntoView, className }: Props) {
  const t = useTexts(kitTexts)
  const text = busy ? busyLabel : error || notice
  if (!text) return null
  const { Mark, role, look } = busy ? MOODS.busy : MOODS[error ? 'error' : 'notice']
  return (
    <div
      key={role}
      ref={comesIntoView && !busy ? bringIntoView : undefined}
      role={role}
      className={classNames(
        'flex scroll-mb-4 items-start gap-2 rounded-control px-3 py-2 text-compact',
        look,
        className,
      )}
    >
      <Mark className="mt-px size-4" />
      <div className="wrap-anywhere min-w-0 flex-1">{text}</div>
      {dismiss && !busy && (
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
