import { useState } from 'react'
import { ActionLine } from './ActionLine.tsx'
import { dismissBackgroundError, useBackgroundErrors } from './backgroundErrors.ts'

/**
 * Lists the errors of actions that have failed after their screen was closed. The frame around the pages shows this
 * list. Because an open modal covers the frame, the modal lists the errors that occur while it is open.
 */
export function BackgroundErrorList({ inModal }: { inModal?: boolean }) {
  const failures = useBackgroundErrors()
  const [errorsBeforeMount] = useState(failures)
  return failures
    .filter((failure) => !(inModal && errorsBeforeMount.includes(failure)))
    .map((failure) => (
      <ActionLine
        key={`${failure.screen} ${failure.error}`}
        error={failure.screen ? `${failure.screen}: ${failure.error}` : failure.error}
        dismiss={() => dismissBackgroundError(failure)}
        className="shadow-float"
      />
    ))
}
