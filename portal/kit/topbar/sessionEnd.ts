import { createStore } from '#base/store.ts'
import { abortableDelay } from '#core/api/timing.ts'

export type SessionEnd =
  | { of: 'user' }
  /** `elsewhere`: another tab moved the session, so nobody was asked about what is typed in this one. */
  | { of: 'company'; from: string; to: string; elsewhere?: true }
  /** The session was lost, or there was none (`open`). Its user may be back, so what they typed stays (`typed`). */
  | { of: 'session'; setupRequired: boolean; open?: boolean; typed?: true }

/**
 * Set once the server has ended or moved the session. The frame then takes the screens down before it empties the
 * cache and the chat, so that none of them writes back what it held.
 */
export const sessionEndStore = createStore<SessionEnd | null>(null)

/** For a screen that goes while text waits for it. Not through the store: nothing may be drawn anew at that moment. */
export function markTextKept() {
  const sessionEnd = sessionEndStore.get()
  if (sessionEnd?.of === 'session') sessionEnd.typed = true
}

const MAX_WAIT_MS = 5000
const pendingTasks = new Set<() => Promise<unknown>>()

/** For what a screen does as it goes, and could not do once the session has ended or is another company's. */
export function beforeSessionEnd(step: () => Promise<unknown>) {
  pendingTasks.add(step)
  return () => void pendingTasks.delete(step)
}

export const runBeforeSessionEnd = () =>
  Promise.race([Promise.allSettled([...pendingTasks].map((step) => step())), abortableDelay(MAX_WAIT_MS)])
