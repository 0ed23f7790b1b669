import type { ReactNode } from 'react'
import { announceToScreenReaders } from '#base/announceToScreenReaders.ts'
import { classNames } from '#core/ui/classNames.ts'
import { CheckCircleIcon, NoticeIcon } from '#locale/brivokUiIcons.ts'

/**
 * A message with the result of a request to ARCA. Pass the time of the request as its `key`. Otherwise screen readers
 * would not announce a new result that has the same text.
 */
export function VerificationBox({ ready, children }: { ready: boolean; children: ReactNode }) {
  const Icon = ready ? CheckCircleIcon : NoticeIcon
  return (
    <div
      role="status"
      className={classNames(
        'flex gap-2 rounded-control px-3 py-2 text-compact',
        ready ? 'bg-ok-soft text-ok' : 'bg-warn-soft text-warn',
      )}
    >
      <Icon className="mt-px size-4 shrink-0" />
      <div ref={announceToScreenReaders} className="min-w-0">
        {children}
      </div>
    </div>
  )
}
