import type { ReactNode } from 'react'
import { AlertCircleIcon, ConfirmIcon } from '#locale/brivokUiIcons.ts'

/** Shows whether the last delivery or test succeeded. Render it in a `StatusRegion`. */
export function LastDeliveryResult({ ok, children }: { ok: boolean; children: ReactNode }) {
  const Icon = ok ? ConfirmIcon : AlertCircleIcon
  return (
    <p className={`flex gap-1.5 text-note ${ok ? 'text-ok' : 'text-bad'}`}>
      <Icon className="mt-0.5 size-3.5 shrink-0" />
      <span className="wrap-anywhere min-w-0">{children}</span>
    </p>
  )
}
