// When the user last looked at the results of each conversation's background tasks.
import { localStore } from '#base/storage.ts'
import { createStore, useStore } from '#base/store.ts'
import { asNumber, asRecord } from '#base/values.ts'

const KEY = 'brivok.tareas.vistas'
const seenTimes = createStore(asRecord(localStore.getJson(KEY)))

export const taskSeenAt = (conversationId?: string) => asNumber(seenTimes.get()[conversationId ?? '']) ?? 0

export const useTaskSeenAt = (conversationId?: string) => useStore(seenTimes, () => taskSeenAt(conversationId))

export function markTaskSeen(conversationId: string | undefined, at = Date.now()) {
  if (!conversationId) return
  seenTimes.update((times) => ({ ...times, [conversationId]: Math.max(taskSeenAt(conversationId), at) }))
  localStore.setJson(KEY, seenTimes.get())
}
