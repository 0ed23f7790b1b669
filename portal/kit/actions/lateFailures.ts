import { createStore, useStore } from '#base/store.ts'
import { AuthRequired } from '#core/api/errors.ts'

type LateFailure = { screen: string; error: string }

const failures = createStore<readonly LateFailure[]>([])

/** The title that the user sees: that of the topmost dialog or of the page. */
const screenName = () => [...document.querySelectorAll('main h1, [role=dialog] h2')].at(-1)?.textContent?.trim() ?? ''

/** Reports an error whose screen is closed or has no place for it. The frame shows it until the user dismisses it. */
export function reportLateFailure(screen: string, error: string, reason?: unknown) {
  const isSame = (one: LateFailure) => one.screen === screen && one.error === error
  // In this case the user is already being asked to sign in again.
  if (!(reason instanceof AuthRequired))
    failures.update((list) => [...list.filter((one) => !isSame(one)), { screen, error }])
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
  const [screen, startedIn] = [screenName(), sessionNumber]
  return (error: string, reason?: unknown) => {
    if (startedIn === sessionNumber) reportLateFailure(screen, error, reason)
  }
}

export const dismissLateFailure = (failure: LateFailure) =>
  failures.update((list) => list.filter((one) => one !== failure))
export const useLateFailures = () => useStore(failures)
