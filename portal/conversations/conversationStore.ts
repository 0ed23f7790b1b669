import { useEffect } from 'react'
import { createStore, useStore } from '#base/store.ts'
import type { AssistantMessage, ChatMessage, ConversationState } from './messageTypes.ts'
import { markConversationVisible } from './streamSlots.ts'
import { updateMessageCopies } from './unconfirmedStorage.ts'

const NOT_LOADED: ConversationState = {
  messages: [],
  loaded: false,
  streaming: false,
  cursor: 0,
  more: false,
  loadingOlder: false,
}

type Conversations = ReadonlyMap<string, ConversationState>

/**
 * The conversations by id. Each change creates a new state object, since subscribers compare the states by identity.
 */
export const conversationStore = createStore<Conversations>(new Map())

const conversationIn = (all: Conversations, id = '') => all.get(id) ?? NOT_LOADED

export const getConversation = (id: string | undefined) => conversationIn(conversationStore.get(), id)

export function updateConversation(id: string, change: (state: ConversationState) => ConversationState) {
  const before = getConversation(id)
  const after = change(before)
  updateMessageCopies(id, before.messages, after.messages)
  conversationStore.update((all) => new Map(all).set(id, after))
}

export function patchConversation(id: string, fields: Partial<ConversationState>) {
  updateConversation(id, (state) => ({ ...state, ...fields }))
}

export function updateMessages(id: string, change: (messages: ChatMessage[]) => ChatMessage[]) {
  updateConversation(id, (state) => ({ ...state, messages: change(state.messages) }))
}

function waitForConversationState(id: string, condition: (state: ConversationState) => boolean): Promise<void> {
  return new Promise((resolve) => {
    function check() {
      if (!condition(getConversation(id))) return
      stop()
      resolve()
    }
    const stop = conversationStore.subscribe(check)
    check()
  })
}

export const waitUntilConversationLoaded = (id: string) => waitForConversationState(id, ({ loaded }) => loaded)

/** Resolves when no answer is being written, or the conversation has been removed from the store. */
export const waitUntilAnswered = (id: string) => waitForConversationState(id, ({ streaming }) => !streaming)

const lifetimes = new Map<string, AbortController>()

/**
 * Returns a signal that aborts when the conversation is removed from the store. Check it after each wait, so that a
 * late response does not restore the conversation.
 */
export function conversationRemovalSignal(id: string): AbortSignal {
  const lifetime = lifetimes.get(id) ?? new AbortController()
  lifetimes.set(id, lifetime)
  return lifetime.signal
}

/**
 * Removes conversations from the store and stops receiving their answers. The server continues to write the answers.
 */
export function removeConversations(shouldRemove: (id: string) => boolean) {
  for (const [id, lifetime] of lifetimes) {
    if (!shouldRemove(id)) continue
    lifetimes.delete(id)
    lifetime.abort()
  }
  conversationStore.update((all) => new Map([...all].filter(([id]) => !shouldRemove(id))))
}

/**
 * Returns the conversation and marks it as visible, so that its answer is received before the answers of hidden
 * conversations.
 */
export function useConversation(id?: string | null): ConversationState {
  useEffect(() => (id ? markConversationVisible(id) : undefined), [id])
  return useStore(conversationStore, (all) => conversationIn(all, id ?? ''))
}

/**
 * Returns what a row in the list of conversations shows. Re-renders when an answer begins or ends, not with each piece
 * of its text.
 */
export function useConversationStatus(id: string): { streaming: boolean; title?: string } {
  return {
    streaming: useStore(conversationStore, (all) => conversationIn(all, id).streaming),
    title: useStore(conversationStore, (all) => conversationIn(all, id).title || undefined),
  }
}

const isBeingWritten = (message: ChatMessage): message is AssistantMessage =>
  message.role === 'assistant' && message.streaming

function findStreamingAnswer(all: Conversations): AssistantMessage | null {
  for (const { streaming, messages } of all.values()) {
    const answer = streaming && messages.findLast(isBeingWritten)
    if (answer) return answer
  }
  return null
}

/**
 * Returns what `select` picks from the answer being written. `select` receives null if no answer is being written. It
 * must return a value that can be compared by identity, such as a string.
 */
export function useStreamingAssistant<Picked>(select: (answer: AssistantMessage | null) => Picked): Picked {
  return useStore(conversationStore, (all) => select(findStreamingAnswer(all)))
}
