import type { RecordId } from '#core/chat/historyRecords.ts'
import type { ChatStreamEvent, StudioEvent, UserMessageEvent } from '#core/chat/streamEvents.ts'
import { applyEvent } from './answerEvents.ts'
import { conversationRemovalSignal, getConversation, updateConversation } from './conversationStore.ts'
import { isUnconfirmed, isUserMessage, nextMessageId } from './messageParts.ts'
import type { AssistantMessage, ChatMessage, ConversationState, UserMessage } from './messageTypes.ts'
import { mergeLiveStudioEvent } from './studio.ts'

/**
 * The minimum time between two updates of the answer's text. Each update re-renders the whole chat screen, and more
 * updates would not look smoother, since the text is revealed evenly anyway.
 */
const TEXT_INTERVAL_MS = 60
/**
 * How long to collect events before updating the screen, after a stream was opened in the middle of an answer. Such a
 * stream first repeats the whole answer.
 */
const REPLAY_MS = 300

function runOnNextFrame(action: () => void) {
  if (typeof requestAnimationFrame === 'function') requestAnimationFrame(action)
  else setTimeout(action, 16)
}

/**
 * Sets the question's id. Unsent messages with the same text also store this id, so that the question does not count as
 * proof that they have arrived.
 */
function assignQuestionId(messages: ChatMessage[], question: UserMessage, dbId: RecordId): ChatMessage[] {
  return messages.map((message) => {
    if (message.id === question.id) return { ...question, dbId }
    if (!isUnconfirmed(message) || message.text !== question.text) return message
    const twinIds = [...(message.unconfirmed.twinIds ?? []), dbId]
    return { ...message, unconfirmed: { ...message.unconfirmed, twinIds } }
  })
}

function insertUserMessage(messages: ChatMessage[], event: UserMessageEvent, answerId: number): ChatMessage[] {
  // Ignore a message that is already shown: a stream can repeat its whole turn.
  if (messages.some((message) => message.role === 'user' && message.dbId === event.id)) return messages
  if (!event.text) return messages

  const { id: dbId, text, attachments } = event
  const index = messages.findIndex(({ id }) => id === answerId)
  const added: UserMessage = { id: nextMessageId(), role: 'user', at: Date.now(), text, attachments, dbId }
  return messages.toSpliced(index < 0 ? messages.length : index, 0, added)
}

/**
 * Writes one turn (a question and its answer) into the store. Does nothing after the conversation has been removed from
 * the store.
 */
export function createTurnWriter(conversationId: string, answerId: number) {
  const lifetime = conversationRemovalSignal(conversationId)
  const getMessages = () => getConversation(conversationId).messages
  const questionId = getMessages().at(-2)?.id
  const findQuestion = () =>
    getMessages()
      .filter(isUserMessage)
      .find(({ id }) => id === questionId)
  let pendingText = ''
  let nextTextAt = 0
  let replayed: AssistantMessage | undefined
  let studioAt = 0

  function update(change: (state: ConversationState) => Partial<ConversationState>) {
    if (!lifetime.aborted) updateConversation(conversationId, (state) => ({ ...state, ...change(state) }))
  }

  function changeMessage<Message extends ChatMessage>(id: number | undefined, change: (message: Message) => Message) {
    update(({ messages }) => ({
      messages: messages.map((message) => (message.id === id ? change(message as Message) : message)),
    }))
  }

  function changeAnswer(change: (answer: AssistantMessage) => AssistantMessage) {
    if (replayed) replayed = change(replayed)
    else changeMessage(answerId, change)
  }

  /** Sets the question's id and returns true, or returns false if the question already had one. */
  function setQuestionId(dbId: RecordId): boolean {
    const unidentified = findQuestion()
    if (!unidentified || unidentified.dbId !== undefined) return false
    update(({ messages }) => ({ messages: assignQuestionId(messages, unidentified, dbId) }))
    return true
  }

  function flushText() {
    const text = pendingText
    pendingText = ''
    if (!text) return
    nextTextAt = performance.now() + TEXT_INTERVAL_MS
    changeAnswer((answer) => applyEvent(answer, { type: 'text', text }))
  }

  function scheduleFlush() {
    const wait = nextTextAt - performance.now()
    if (wait > 0) setTimeout(() => runOnNextFrame(flushText), wait)
    else runOnNextFrame(flushText)
  }

  function applyStudioEvent(event: StudioEvent) {
    if (replayed && event.actualizadoEn <= studioAt) return
    studioAt = event.actualizadoEn
    mergeLiveStudioEvent(conversationId, event)
  }

  /** Writes all collected events into the store: new text, and what a reopened stream has repeated so far. */
  function flushAll() {
    flushText()
    const answer = replayed
    replayed = undefined
    if (answer) changeAnswer(() => answer)
  }

  return {
    conversationId,
    answerId,
    lifetime,
    update,
    flushAll,
    findQuestion,

    /** Marks the question as received by the server. */
    confirm(dbId?: RecordId) {
      changeMessage<UserMessage>(questionId, ({ unconfirmed: _, ...confirmed }) => confirmed)
      if (dbId !== undefined) setQuestionId(dbId)
    },

    /**
     * Applies an event. Text is collected until the next frame. Before any other event, the collected text is written,
     * so that the order is kept.
     */
    apply(event: ChatStreamEvent) {
      if (event.type === 'text') {
        if (!pendingText) scheduleFlush()
        pendingText += event.text
        return
      }
      flushText()
      if (event.type === 'title') update(({ title }) => ({ title: event.title || title }))
      else if (event.type === 'studio') applyStudioEvent(event)
      else if (event.type !== 'user_message') changeAnswer((answer) => applyEvent(answer, event))
      else if (!setQuestionId(event.id))
        update(({ messages }) => ({ messages: insertUserMessage(messages, event, answerId) }))
    },

    /**
     * Call this when a stream begins to repeat the turn from its start. The old text stays on screen while the repeated
     * events are collected, so that the scroll position is kept.
     */
    rewind() {
      pendingText = ''
      const answer = getMessages().find(({ id }) => id === answerId)
      if (answer?.role !== 'assistant' || !answer.parts.length) return
      replayed = { ...answer, parts: [], usage: [] }
      setTimeout(flushAll, REPLAY_MS)
    },
  }
}

export type TurnWriter = ReturnType<typeof createTurnWriter>
