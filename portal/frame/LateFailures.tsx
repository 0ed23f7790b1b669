import { useEffect } from 'react'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { forgetFailure, forgetFailures, useLateFailures } from '#kit/actions/lateFailures.ts'

/** What failed after its screen was left, above whatever screen there is now. */
export function LateFailures() {
  const failures = useLateFailures()
  // They must not wait for the next user.
  useEffect(() => forgetFailures, [])
  if (failures.length === 0) return null
  return (
    <div className="fixed inset-x-3 bottom-3 z-popup mx-auto grid max-w-140 gap-2 print:hidden">
      {failures.map((failure) => (
        <ActionLine
          key={`${failure.screen} ${failure.error}`}
          error={failure.screen ? `${failure.screen}: ${failure.error}` : failure.error}
          dismiss={() => forgetFailure(failure)}
          className="shadow-float"
        />
      ))}
    </div>
  )
}
