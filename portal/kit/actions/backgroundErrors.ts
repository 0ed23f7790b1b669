import { createStore, useStore } from '#base/store.ts'
import { AuthRequired } from '#core/api/errors.ts'

type BackgroundError = { screen: string; error: string }

const backgroundErrors = createStore<readonly BackgroundError[]>([])

/** Returns the title of the topmost dialog. If no dialog is open, returns the title of the page. */
const getCurrentScreenTitle = () =>
  [...document.querySelectorAll('main h1, [role=dialog] h2')].at(-1)?.textContent?.trim() ?? ''

/**
 * Shows an error message above every page until the user dismisses it. Use it if the screen that caused the error is
 * closed or has no place for a message. `cause` is the thrown error.
 */
export function reportBackgroundError(screen: string, error: string, cause?: unknown) {
  const isSame = (failure: BackgroundError) => failure.screen === screen && failure.error === error
  // If the session was lost, show no error: the user is already being asked to sign in again.
  if (!(cause instanceof AuthRequired))
    backgroundErrors.update((list) => [...list.filter((failure) => !isSame(failure)), { screen, error }])
}

let sessionNumber = 0

/**
 * Call this when the user signs out, so that the next user does not see these errors. Requests that are still running
 * can no longer add errors.
 */
export function clearBackgroundErrors() {
  sessionNumber += 1
  backgroundErrors.set([])
}

/**
 * Call this before work that may fail after its screen has been closed. The returned function reports the error
 * together with the title of that screen.
 */
export function createBackgroundErrorReporter() {
  const [screen, startedInSession] = [getCurrentScreenTitle(), sessionNumber]
  return (error: string, cause?: unknown) => {
    if (startedInSession === sessionNumber) reportBackgroundError(screen, error, cause)
  }
}

export const dismissBackgroundError = (failure: BackgroundError) =>
  backgroundErrors.update((list) => list.filter((other) => other !== failure))
export const useBackgroundErrors = () => useStore(backgroundErrors)
