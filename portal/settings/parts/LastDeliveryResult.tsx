import type { ReactNode } from 'react'
import { AlertCircleIcon, ConfirmIcon } from '#locale/brivokUiIcons.ts'

type Props = { ok?: boolean; children?: ReactNode }

/**
 * Shows whether the last delivery or test succeeded. Render this without `ok` before there is a result: screen readers
 * announce a result only if this element was already on the page.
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
