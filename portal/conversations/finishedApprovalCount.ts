import { createStore } from '#base/store.ts'

/** Increases each time an approved action ends, so that screens can refetch data that the action may have changed. */
export const finishedApprovalCount = createStore(0)
