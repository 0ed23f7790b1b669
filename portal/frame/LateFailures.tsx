import { useEffect } from 'react'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { forgetFailure, forgetFailures, useLateFailures } from '#kit/actions/lateFailures.ts'
import { TypingOffer } from '#kit/fields/TypingOffer.tsx'

/**
 * What failed after its screen was left, and what an interruption has left unsaved, above whatever screen there is now
 * but for the composer at its foot.
 */
export function LateFailures() {
  const failures = useLateFailures()
  // They must not wait for the next user.
  useEffect(() => forgetFailures, [])
  return (
    <div className="fixed inset-x-3 bottom-30 z-popup mx-auto grid max-w-140 gap-2 empty:hidden print:hidden">
      {failures.map((failure) => (
        <ActionLine
          key={`${failure.screen} ${failure.error}`}
          error={failure.screen ? `${failure.screen}: ${failure.error}` : failure.error}
          dismiss={() => forgetFailure(failure)}
          className="shadow-float"
        />
      ))}
      {/* A dialog has its own. */}
      <TypingOffer className="rounded-control shadow-float [body:has([data-overlay])_&]:hidden" />
    </div>
  )
}
