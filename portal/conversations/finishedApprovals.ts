import { createStore } from '#base/store.ts'

/** Counts the approved actions that were seen to end, for whoever shows what they may have changed. */
export const finishedApprovals = createStore(0)
