// A browser allows only six HTTP/1.1 connections to a server for all tabs, and each open stream uses one. So only a few
// answers are received at a time. The others wait for a slot, and later receive their whole text.
import { createStore } from '#base/store.ts'
import { desktopBridge } from '#core/desktopBridge.ts'
import { hasSendableMessages } from './sendQueue.ts'

const STREAM_SLOTS = 2

type Reader = { conversationId: string; isSending: () => boolean; slot?: AbortController }

/** The streams that wait for a slot or have one, in the order of registration. */
const readers = new Set<Reader>()
const visibleIds: string[] = []

/** Increases each time the slots have been assigned, so that waiting readers can subscribe to the change. */
export const slotAssignmentCount = createStore(0)

/**
 * Decides which answers are received. Visible conversations and messages being sent always get a slot. Exception: a
 * hidden browser tab receives an answer only if queued messages wait for its end. The slow timers of a hidden tab would
 * notice the end too late.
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
  slotAssignmentCount.update((round) => round + 1)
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
    /**
     * Returns the signal of this reader's slot, which aborts when the reader loses the slot. Undefined if the reader
     * has no slot.
     */
    slot: () => reader.slot?.signal,
    unregister() {
      readers.delete(reader)
      assignStreamSlots()
    },
  }
}

export type RegisteredReader = ReturnType<typeof registerStreamReader>
