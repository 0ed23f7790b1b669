import { createStore, useStore } from '#base/store.ts'
import { AuthRequired } from '#core/api/errors.ts'

type LateFailure = { screen: string; error: string }

const failures = createStore<readonly LateFailure[]>([])

/** What the person sees as the name of where they are: a dialog's title, or the page's. */
const screenName = () => [...document.querySelectorAll('main h1, [role=dialog] h2')].at(-1)?.textContent?.trim() ?? ''

/** For a failure that finds its screen gone, or no place on it. The frame shows it until it is dismissed. */
export function tellLater(screen: string, error: string, reason?: unknown) {
  const isSame = (one: LateFailure) => one.screen === screen && one.error === error
  // Whoever has to sign in again is told so already.
  if (!(reason instanceof AuthRequired))
    failures.update((told) => [...told.filter((one) => !isSame(one)), { screen, error }])
}

let users = 0

/** Once their user has gone, also what is still under way must not wait for the next. */
export function forgetFailures() {
  users += 1
  failures.set([])
}

/** To be called where something begins that may fail after its screen has gone: tells that under the screen's name. */
export function lateTeller() {
  const [screen, user] = [screenName(), users]
  return (error: string, reason?: unknown) => {
    if (user === users) tellLater(screen, error, reason)
  }
}

export const forgetFailure = (failure: LateFailure) => failures.update((told) => told.filter((one) => one !== failure))
export const useLateFailures = () => useStore(failures)
