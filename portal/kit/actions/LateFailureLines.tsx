import { useState } from 'react'
import { ActionLine } from './ActionLine.tsx'
import { forgetFailure, useLateFailures } from './lateFailures.ts'

/**
 * What failed after its screen, or its row, had gone. A modal hides the frame's, so it has its own
 * for what fails while it is open; earlier ones wait below it.
 */
export function LateFailureLines({ inModal }: { inModal?: boolean }) {
  const failures = useLateFailures()
  const [earlier] = useState(failures)
  return failures
    .filter((failure) => !(inModal && earlier.includes(failure)))
    .map((failure) => (
      <ActionLine
        key={`${failure.screen} ${failure.error}`}
        error={failure.screen ? `${failure.screen}: ${failure.error}` : failure.error}
        dismiss={() => forgetFailure(failure)}
        className="shadow-float"
      />
    ))
}
