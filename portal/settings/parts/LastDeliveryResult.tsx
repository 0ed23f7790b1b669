import type { ReactNode } from 'react'
import { AlertCircleIcon, ConfirmIcon } from '#locale/brivokUiIcons.ts'

type Props = { ok?: boolean; children?: ReactNode }

/**
 * Shows whether the last delivery or test succeeded. Render it without `ok` if there was none yet: then screen readers
 * announce the first result too, but not the results that are already there when the page opens.
 */
export function LastDeliveryResult({ ok, children }: Props) {
  const Icon = ok ? ConfirmIcon : AlertCircleIcon
  return (
    <div role="status" className="contents">
      {ok !== undefined && (
        <p className={`flex gap-1.5 text-note ${ok ? 'text-ok' : 'text-bad'}`}>
          <Icon className="mt-0.5 size-3.5 shrink-0" />
          <span className="wrap-anywhere min-w-0">{children}</span>
        </p>
      )}
    </div>
  )
}
