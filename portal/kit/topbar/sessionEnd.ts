import { createStore } from '#base/store.ts'
import { abortableDelay } from '#core/api/timing.ts'

export type SessionEnd =
  | { kind: 'user' }
  | {
      kind: 'company'
      from: string
      to: string
      /** Another tab has switched the client, so the user was not asked about unsaved text in this one. */
      inOtherTab?: true
    }
  | {
      kind: 'session'
      setupRequired: boolean
      /** Unsaved text was kept, because the same user may sign in again. */
      textKept?: true
    }

/**
 * Set after the server has ended the session or switched its company. The frame then unmounts the screens before it
 * clears the cache and the chat, so that no screen writes its old data back.
 */
export const sessionEndStore = createStore<SessionEnd | null>(null)

/**
 * Sets `textKept`. Call this when a screen keeps its unsaved text while it unmounts. Mutates the object instead of
 * updating the store, because nothing may re-render at that moment.
 */
export function markUnsavedTextAsKept() {
  const sessionEnd = sessionEndStore.get()
  if (sessionEnd?.kind === 'session') sessionEnd.textKept = true
}

const MAX_WAIT_MS = 5000
const pendingTasks = new Set<() => Promise<unknown>>()

/**
 * Registers work that a screen does when it closes, such as saving. It must run before the session ends or switches to
 * another company. Returns the function that removes it again.
 */
export function beforeSessionEnd(task: () => Promise<unknown>) {
  pendingTasks.add(task)
  return () => void pendingTasks.delete(task)
}

export const runBeforeSessionEnd = () =>
  Promise.race([Promise.allSettled([...pendingTasks].map((task) => task())), abortableDelay(MAX_WAIT_MS)])
