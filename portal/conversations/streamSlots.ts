// With HTTP/1.1 a browser has six connections to the server for all its tabs, and an open stream occupies one. So only
// a few answers are received at a time. The others wait for a slot and lose nothing, since a stream repeats its whole
// turn.
import { createStore } from '#base/store.ts'
import { desktopBridge } from '#core/desktopBridge.ts'
import { hasSendableMessages } from './sendQueue.ts'

const STREAM_SLOTS = 2

type Reader = { conversationId: string; isSending: () => boolean; slot?: AbortController }

/** The readers in the order of registration. */
const readers = new Set<Reader>()
const visibleIds: string[] = []

/** Changes whenever the slots have been assigned again. */
export const slotsAssigned = createStore(0)

/**
 * Decides which readers have a slot. Visible conversations and messages being sent always get one. A hidden tab, whose
 * timers are slow, continues to receive its answer only if messages are queued behind it. The desktop program has no
 * tabs.
 */
export function assignStreamSlots() {
  const hidden = globalThis.document?.hidden && !desktopBridge()
  const receivingIds = hidden && !hasSendableMessages() ? [] : visibleIds
  const needsSlot = (reader: Reader) => receivingIds.includes(reader.conversationId) || reader.isSending()
  let free = (hidden ? 0 : STREAM_SLOTS) - [...readers].filter(needsSlot).length
  for (const reader of readers) {
    if (needsSlot(reader) || free-- > 0) reader.slot ??= new AbortController()
    else {
      reader.slot?.abort()
      reader.slot = undefined
    }
  }
  slotsAssigned.update((round) => round + 1)
}

globalThis.document?.addEventListener('visibilitychange', assignStreamSlots)

/** Marks a conversation as visible until the returned function is called. */
export function markConversationVisible(conversationId: string): () => void {
  visibleIds.push(conversationId)
  assignStreamSlots()
  return () => {
    visibleIds.splice(visibleIds.indexOf(conversationId), 1)
    assignStreamSlots()
  }
}

export function registerStreamReader(conversationId: string, isSending: Reader['isSending']) {
  const reader: Reader = { conversationId, isSending }
  readers.add(reader)
  assignStreamSlots()
  return {
    /** Returns a signal that aborts when the slot is taken away, or undefined without a slot. */
    slot: () => reader.slot?.signal,
    unregister() {
      readers.delete(reader)
      assignStreamSlots()
    },
  }
}

export type RegisteredReader = ReturnType<typeof registerStreamReader>
