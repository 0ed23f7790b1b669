import { useState } from 'react'
import { ActionLine } from './ActionLine.tsx'
import { dismissLateFailure, useLateFailures } from './lateFailures.ts'

/**
 * Lists the errors of actions whose screen or row was closed before they failed. The frame shows this list. An open
 * modal covers it, so the modal shows its own list with the errors that occur while it is open.
 */
export function LateFailureLines({ inModal }: { inModal?: boolean }) {
  const failures = useLateFailures()
  const [failuresBeforeMount] = useState(failures)
  return failures
    .filter((failure) => !(inModal && failuresBeforeMount.includes(failure)))
    .map((failure) => (
      <ActionLine
        key={`${failure.screen} ${failure.error}`}
        error={failure.screen ? `${failure.screen}: ${failure.error}` : failure.error}
        dismiss={() => dismissLateFailure(failure)}
        className="shadow-float"
      />
    ))
}
