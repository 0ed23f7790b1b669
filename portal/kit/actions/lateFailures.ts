import { createStore, useStore } from '#base/store.ts'
import { AuthRequired } from '#core/api/errors.ts'

type LateFailure = { screen: string; error: string }

const failures = createStore<readonly LateFailure[]>([])

/** The title that the user sees: that of the topmost dialog or of the page. */
const currentScreenTitle = () =>
  [...document.querySelectorAll('main h1, [role=dialog] h2')].at(-1)?.textContent?.trim() ?? ''

/**
 * Shows an error message in the frame until the user dismisses it. For an error whose screen is closed, or has no place
 * for the message. `screen` is the screen's title, and `cause` the thrown error.
 */
export function reportLateFailure(screen: string, error: string, cause?: unknown) {
  const isSame = (failure: LateFailure) => failure.screen === screen && failure.error === error
  // After a lost session, the user is already being asked to sign in again.
  if (!(cause instanceof AuthRequired))
    failures.update((list) => [...list.filter((failure) => !isSame(failure)), { screen, error }])
}

let sessionNumber = 0

/** Call this when the user signs out. The next user must not see these errors, nor those of requests still running. */
export function clearLateFailures() {
  sessionNumber += 1
  failures.set([])
}

/**
 * Call this before work that may fail after its screen has been closed. The returned function reports the error
 * together with the title that the screen had.
 */
export function createLateFailureReporter() {
  const [screen, startedInSession] = [currentScreenTitle(), sessionNumber]
  return (error: string, cause?: unknown) => {
    if (startedInSession === sessionNumber) reportLateFailure(screen, error, cause)
  }
}

export const dismissLateFailure = (failure: LateFailure) =>
  failures.update((list) => list.filter((other) => other !== failure))
export const useLateFailures = () => useStore(failures)
