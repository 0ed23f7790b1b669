import type { RecordId } from '#core/chat/historyRecords.ts'
import type { ChatStreamEvent, StudioEvent, UserMessageEvent } from '#core/chat/streamEvents.ts'
import { applyEvent } from './answerEvents.ts'
import { conversationSignal, getConversation, updateConversation } from './conversationStore.ts'
import { isUnconfirmed, isUserMessage, nextMessageId } from './messageParts.ts'
import type { AssistantMessage, ChatMessage, ConversationState, UserMessage } from './messageTypes.ts'
import { mergeLiveStudioEvent } from './studio.ts'

/** Each update draws the whole chat screen again, and the view lets text out evenly however it arrives. */
const TEXT_INTERVAL_MS = 60
/** A stream that is joined late tells at once what it has told before. */
const REPLAY_MS = 300

function onNextFrame(action: () => void) {
  if (typeof requestAnimationFrame === 'function') requestAnimationFrame(action)
  else setTimeout(action, 16)
}

/** An unsent message with the same words must not take the question's row for its own. */
function withQuestionId(messages: ChatMessage[], question: UserMessage, dbId: RecordId): ChatMessage[] {
  return messages.map((message) => {
    if (message.id === question.id) return { ...question, dbId }
    if (!isUnconfirmed(message) || message.text !== question.text) return message
    const twinIds = [...(message.unconfirmed.twinIds ?? []), dbId]
    return { ...message, unconfirmed: { ...message.unconfirmed, twinIds } }
  })
}

function withUserMessage(messages: ChatMessage[], event: UserMessageEvent, answerId: number): ChatMessage[] {
  // A replayed turn names its messages a second time.
  if (messages.some((message) => message.role === 'user' && message.dbId === event.id)) return messages
  if (!event.text) return messages

  const { id: dbId, text, attachments } = event
  const index = messages.findIndex(({ id }) => id === answerId)
  const added: UserMessage = { id: nextMessageId(), role: 'user', at: Date.now(), text, attachments, dbId }
  return messages.toSpliced(index < 0 ? messages.length : index, 0, added)
}

/** Writes one turn, a question and its answer, into the store, and nothing once the conversation has left it. */
export function createTurnWriter(conversationId: string, answerId: number) {
  const lifetime = conversationSignal(conversationId)
  const shown = () => getConversation(conversationId).messages
  const questionId = shown().at(-2)?.id
  const question = () =>
    shown()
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

  /** Answers whether the question was still without its id. */
  function setQuestionId(dbId: RecordId): boolean {
    const asked = question()
    if (!asked || asked.dbId !== undefined) return false
    update(({ messages }) => ({ messages: withQuestionId(messages, asked, dbId) }))
    return true
  }

  function flush() {
    const text = pendingText
    pendingText = ''
    if (!text) return
    nextTextAt = performance.now() + TEXT_INTERVAL_MS
    changeAnswer((answer) => applyEvent(answer, { type: 'text', text }))
  }

  function flushSoon() {
    const wait = nextTextAt - performance.now()
    if (wait > 0) setTimeout(() => onNextFrame(flush), wait)
    else onNextFrame(flush)
  }

  function followStudio(event: StudioEvent) {
    if (replayed && event.actualizadoEn <= studioAt) return
    studioAt = event.actualizadoEn
    mergeLiveStudioEvent(conversationId, event)
  }

  function showAll() {
    flush()
    const answer = replayed
    replayed = undefined
    if (answer) changeAnswer(() => answer)
  }

  return {
    conversationId,
    answerId,
    lifetime,
    update,
    showAll,
    question,

    /** The server has shown that it holds the question. */
    confirm(dbId?: RecordId) {
      changeMessage<UserMessage>(questionId, ({ unconfirmed: _, ...confirmed }) => confirmed)
      if (dbId !== undefined) setQuestionId(dbId)
    },

    /** Text waits for a frame. Every other event lets it out first, so that the order holds. */
    apply(event: ChatStreamEvent) {
      if (event.type === 'text') {
        if (!pendingText) flushSoon()
        pendingText += event.text
        return
      }
      flush()
      if (event.type === 'title') update(({ title }) => ({ title: event.title || title }))
      else if (event.type === 'studio') followStudio(event)
      else if (event.type !== 'user_message') changeAnswer((answer) => applyEvent(answer, event))
      else if (!setQuestionId(event.id))
        update(({ messages }) => ({ messages: withUserMessage(messages, event, answerId) }))
    },

    /** When a stream tells the turn from its start. What is on screen stays meanwhile, and with it the reader's place. */
    rewind() {
      pendingText = ''
      const answer = shown().find(({ id }) => id === answerId)
      if (answer?.role !== 'assistant' || !answer.parts.length) return
      replayed = { ...answer, parts: [], usage: [] }
      setTimeout(showAll, REPLAY_MS)
    },
  }
}

export type TurnWriter = ReturnType<typeof createTurnWriter>
