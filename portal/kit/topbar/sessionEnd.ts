import { createStore } from '#base/store.ts'

export type SessionEnd =
  | { kind: 'user' }
  | {
      kind: 'company'
      from: string
      to: string
      /** True if another tab has switched the client. The user was then not asked about unsaved text in this tab. */
      inOtherTab?: true
    }
  | {
      kind: 'session'
      setupRequired: boolean
      /** True if unsaved text was kept, because the same user may sign in again. */
      textKept?: true
    }

/**
 * Set after the server has ended the session or switched its company. The frame then unmounts the screens before it
 * clears the cache and the chat, so that no screen writes its old data back.
 */
export const sessionEndStore = createStore<SessionEnd | null>(null)

/**
 * Sets `textKept`. Call this when a screen that unmounts has stored its unsaved text. Changes the object directly,
 * because updating the store would re-render components at that moment.
 */
export function markUnsavedTextAsKept() {
  const sessionEnd = sessionEndStore.get()
  if (sessionEnd?.kind === 'session') sessionEnd.textKept = true
}

const tasks = new Set<() => Promise<unknown>>()

/**
 * Registers a write that a screen must send before the session ends or switches to another company. Returns the
 * function that removes it again.
 */
export function beforeSessionEnd(task: () => Promise<unknown>) {
  tasks.add(task)
  return () => void tasks.delete(task)
}

export const runSessionEndTasks = () => Promise.all([...tasks].map((task) => task()))
