import type { RecordId } from '#core/chat/historyRecords.ts'
import type { ChatStreamEvent, StudioEvent, UserMessageEvent } from '#core/chat/streamEvents.ts'
import { applyEvent } from './answerEvents.ts'
import { getConversation, removalSignal, updateConversation } from './conversationStore.ts'
import { isUnconfirmed, isUserMessage, nextMessageId } from './messageParts.ts'
import type { AssistantMessage, ChatMessage, ConversationState, UserMessage } from './messageTypes.ts'
import { mergeLiveStudioEvent } from './studio.ts'

/**
 * The time between two updates with new text. Each update re-renders the whole chat screen, and the view spreads the
 * text evenly anyway.
 */
const TEXT_INTERVAL_MS = 60
/**
 * How long to collect the events of a stream that is opened in the middle of an answer: the stream first repeats
 * everything so far.
 */
const REPLAY_MS = 300

function onNextFrame(action: () => void) {
  if (typeof requestAnimationFrame === 'function') requestAnimationFrame(action)
  else setTimeout(action, 16)
}

/**
 * Sets the question's id. Unsent messages with the same text also store this id, so that the question's row is not
 * mistaken for theirs.
 */
function withQuestionId(messages: ChatMessage[], question: UserMessage, dbId: RecordId): ChatMessage[] {
  return messages.map((message) => {
    if (message.id === question.id) return { ...question, dbId }
    if (!isUnconfirmed(message) || message.text !== question.text) return message
    const twinIds = [...(message.unconfirmed.twinIds ?? []), dbId]
    return { ...message, unconfirmed: { ...message.unconfirmed, twinIds } }
  })
}

function withUserMessage(messages: ChatMessage[], event: UserMessageEvent, answerId: number): ChatMessage[] {
  // A repeated turn announces its messages a second time.
  if (messages.some((message) => message.role === 'user' && message.dbId === event.id)) return messages
  if (!event.text) return messages

  const { id: dbId, text, attachments } = event
  const index = messages.findIndex(({ id }) => id === answerId)
  const added: UserMessage = { id: nextMessageId(), role: 'user', at: Date.now(), text, attachments, dbId }
  return messages.toSpliced(index < 0 ? messages.length : index, 0, added)
}

/**
 * Writes one turn, a question and its answer, into the store. Does nothing once the conversation has been removed from
 * there.
 */
export function createTurnWriter(conversationId: string, answerId: number) {
  const lifetime = removalSignal(conversationId)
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
    update(({ messages }) => ({ messages: withQuestionId(messages, unidentified, dbId) }))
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
    if (wait > 0) setTimeout(() => onNextFrame(flushText), wait)
    else onNextFrame(flushText)
  }

  function applyStudioEvent(event: StudioEvent) {
    if (replayed && event.actualizadoEn <= studioAt) return
    studioAt = event.actualizadoEn
    mergeLiveStudioEvent(conversationId, event)
  }

  /**
   * Writes everything that was collected into the store: new text, and the part of the turn that a late stream has
   * repeated.
   */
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
     * Applies an event. Text is collected until the next frame. Any other event writes the collected text first, to
     * keep the order.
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
        update(({ messages }) => ({ messages: withUserMessage(messages, event, answerId) }))
    },

    /**
     * Prepares for a stream that repeats the turn from its start. The text on screen stays until then, so that the
     * scroll position is kept.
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
