import { createStore } from '#base/store.ts'

/** Counts the approved actions that have ended, so that screens can refetch what these may have changed. */
export const finishedApprovalCount = createStore(0)
