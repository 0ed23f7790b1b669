import { useEffect } from 'react'
import { createStore, useStore } from '#base/store.ts'
import type { AssistantMessage, ChatMessage, ConversationState } from './messageTypes.ts'
import { markVisible } from './streamSlots.ts'
import { storeUnconfirmed } from './unconfirmedStorage.ts'

const NOT_LOADED: ConversationState = {
  messages: [],
  loaded: false,
  streaming: false,
  cursor: 0,
  more: false,
  loadingOlder: false,
}

type Conversations = ReadonlyMap<string, ConversationState>

/** Nothing that can be reached from a published state is ever changed: readers compare by identity. */
export const conversationStore = createStore<Conversations>(new Map())

const stateIn = (all: Conversations, id = '') => all.get(id) ?? NOT_LOADED

export const getConversation = (id: string | undefined) => stateIn(conversationStore.get(), id)

export function updateConversation(id: string, change: (state: ConversationState) => ConversationState) {
  const before = getConversation(id)
  const after = change(before)
  storeUnconfirmed(id, before.messages, after.messages)
  conversationStore.update((all) => new Map(all).set(id, after))
}

export function patchConversation(id: string, fields: Partial<ConversationState>) {
  updateConversation(id, (state) => ({ ...state, ...fields }))
}

export function updateMessages(id: string, change: (messages: ChatMessage[]) => ChatMessage[]) {
  updateConversation(id, (state) => ({ ...state, messages: change(state.messages) }))
}

function whenState(id: string, condition: (state: ConversationState) => boolean): Promise<void> {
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

export const whenLoaded = (id: string) => whenState(id, ({ loaded }) => loaded)

/** Resolves once no answer is being written, or the conversation has left the store. */
export const whenAnswered = (id: string) => whenState(id, ({ streaming }) => !streaming)

const lifetimes = new Map<string, AbortController>()

/** Aborts when the conversation leaves the store. Whoever waits checks it, so that a late answer brings nothing back. */
export function conversationSignal(id: string): AbortSignal {
  const lifetime = lifetimes.get(id) ?? new AbortController()
  lifetimes.set(id, lifetime)
  return lifetime.signal
}

/** Ends all that this page does for them; the server is not told. */
export function removeConversations(isRemoved: (id: string) => boolean) {
  for (const [id, lifetime] of lifetimes) {
    if (!isRemoved(id)) continue
    lifetimes.delete(id)
    lifetime.abort()
  }
  conversationStore.update((all) => new Map([...all].filter(([id]) => !isRemoved(id))))
}

/** For whoever shows the messages: this conversation's answer is then read ahead of those in the background. */
export function useConversation(id?: string | null): ConversationState {
  useEffect(() => (id ? markVisible(id) : undefined), [id])
  return useStore(conversationStore, (all) => stateIn(all, id ?? ''))
}

/** For rows of a list: draws again when an answer begins or ends, not with every piece of its text. */
export function useConversationStatus(id: string): { streaming: boolean; title?: string } {
  return {
    streaming: useStore(conversationStore, (all) => stateIn(all, id).streaming),
    title: useStore(conversationStore, (all) => stateIn(all, id).title || undefined),
  }
}

const isBeingWritten = (message: ChatMessage): message is AssistantMessage =>
  message.role === 'assistant' && message.streaming

function streamingAssistant(all: Conversations): AssistantMessage | null {
  for (const { streaming, messages } of all.values()) {
    const answer = streaming && messages.findLast(isBeingWritten)
    if (answer) return answer
  }
  return null
}

/** `select` gives a value that is compared by identity, such as a sentence. */
export function useStreamingAssistant<Picked>(select: (answer: AssistantMessage | null) => Picked): Picked {
  return useStore(conversationStore, (all) => select(streamingAssistant(all)))
}
