// Over HTTP/1.1 a browser has six connections to the server, for all its tabs, and an open stream keeps one.
// So few answers are read at a time. The others wait for a seat, and lose nothing: a stream replays its turn.
import { createStore } from '#base/store.ts'
import { hasWaitingMessages } from './sendQueue.ts'

const STREAM_SLOTS = 2

type Reader = { conversationId: string; isSending: () => boolean; slot?: AbortController }

/** In the order of their arrival. */
const readers = new Set<Reader>()
const shown: string[] = []

/** Changes whenever the seats have been dealt anew. */
export const slotsAssigned = createStore(0)

/**
 * What is on screen, and a message on its way, never wait. A hidden tab, whose clock is slow, reads on only for the
 * messages that are to follow the answer.
 */
export function assignSlots() {
  const hidden = globalThis.document?.hidden
  const watched = hidden && !hasWaitingMessages() ? [] : shown
  const mustRead = (reader: Reader) => watched.includes(reader.conversationId) || reader.isSending()
  let free = (hidden ? 0 : STREAM_SLOTS) - [...readers].filter(mustRead).length
  for (const reader of readers) {
    if (mustRead(reader) || free-- > 0) reader.slot ??= new AbortController()
    else {
      reader.slot?.abort()
      reader.slot = undefined
    }
  }
  slotsAssigned.update((round) => round + 1)
}

globalThis.document?.addEventListener('visibilitychange', assignSlots)

/** For as long as the conversation is on screen; what it gives ends that. */
export function markVisible(conversationId: string): () => void {
  shown.push(conversationId)
  assignSlots()
  return () => {
    shown.splice(shown.indexOf(conversationId), 1)
    assignSlots()
  }
}

export function registerReader(conversationId: string, isSending: Reader['isSending']) {
  const reader: Reader = { conversationId, isSending }
  readers.add(reader)
  assignSlots()
  return {
    /** Aborts when the seat is taken away; undefined while there is none. */
    slot: () => reader.slot?.signal,
    unregister() {
      readers.delete(reader)
      assignSlots()
    },
  }
}

export type RegisteredReader = ReturnType<typeof registerReader>
