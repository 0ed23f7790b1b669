import { createStore, useStore } from '#base/store.ts'

type LateFailure = { screen: string; error: string }

const failures = createStore<readonly LateFailure[]>([])

/** What the person sees as the name of where they are: a dialog's title, or the page's. */
export const screenName = () =>
  [...document.querySelectorAll('main h1, [role=dialog] h2')].at(-1)?.textContent?.trim() ?? ''

/** For a failure that finds its screen gone. The frame shows it until it is dismissed. */
export const tellLater = (failure: LateFailure) => failures.update((told) => [...told, failure])
export const forgetFailure = (failure: LateFailure) => failures.update((told) => told.filter((one) => one !== failure))
export const forgetFailures = () => failures.set([])
export const useLateFailures = () => useStore(failures)
