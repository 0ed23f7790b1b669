import { AuthRequired, ChatHttpError } from '#core/api/errors.ts'
import { GATEWAY_STATUSES } from '#core/api/request.ts'
import { findSentRecord } from '#core/chat/historyRecords.ts'
import { readLastTurn } from '#core/chat/readHistory.ts'
import { sendChatMessage } from '#core/chat/transport.ts'
import { getLanguage } from '#locale/language.ts'
import { sendingTexts } from '#locale/texts/sending.ts'
import { textsIn } from '#locale/translate.ts'
import { getConversation, patchConversation, updateMessages } from './conversationStore.ts'
import { type FollowEnd, RefusedMessage, readChatStream, stopAnswered } from './follow.ts'
import { isUnconfirmed, isUserMessage, newAnswer, nextMessageId } from './messageParts.ts'
import type { ChatMessage, SendOptions, SendOutcome, UnconfirmedMessage, UserMessage } from './messageTypes.ts'
import { noteSendTime } from './sectionChats.ts'
import { pauseQueue } from './sendQueue.ts'

function newQuestion(
  text: string,
  given: SendOptions,
  messages: ChatMessage[],
  replaced?: UserMessage,
): UnconfirmedMessage {
  // What the server never got cannot be replaced there: that would remove the exchange before it.
  const unsent = replaced?.unconfirmed?.options
  const files = given.files?.length ? given.files : unsent?.files
  const options = { ...unsent, ...given, files, replaceLast: unsent ? unsent.replaceLast : given.replaceLast }
  const knownIds = replaced?.unconfirmed?.knownIds ?? messages.filter(isUserMessage).flatMap(({ dbId }) => dbId ?? [])
  return {
    id: nextMessageId(),
    role: 'user',
    at: Date.now(),
    text,
    attachments: files?.length ? files.map(({ name, type, size }) => ({ name, type, size })) : replaced?.attachments,
    unconfirmed: { options, knownIds },
  }
}

const isRefusal = (error: unknown): error is ChatHttpError =>
  error instanceof ChatHttpError && error.status >= 400 && !GATEWAY_STATUSES.includes(error.status)

async function* deliver(
  conversationId: string,
  question: UnconfirmedMessage,
  replaced: ChatMessage[],
  signal: AbortSignal,
) {
  const { options, knownIds } = question.unconfirmed
  let { replaceLast } = options
  let inDoubt = false
  try {
    await stopAnswered(conversationId)
    const [earlier] = replaced
    if (earlier && isUnconfirmed(earlier)) {
      // The earlier attempt may have arrived after all. The same text is then not sent twice: the history shows it.
      const { messages } = await readLastTurn(conversationId, signal)
      const arrived = findSentRecord(messages, earlier.text, knownIds)
      if (arrived && earlier.text === question.text) return
      if (arrived) replaceLast = true
    }
    const onDoubt = () => {
      inDoubt = true
    }
    yield* sendChatMessage(conversationId, question.text, { ...options, replaceLast, knownIds, signal, onDoubt })
  } catch (error) {
    if (!isRefusal(error) && !(error instanceof AuthRequired && !inDoubt)) throw error
    throw new RefusedMessage(error, (messages) => [...messages.slice(0, messages.indexOf(question)), ...replaced])
  }
}

function outcomeOf({ failure, unconfirmed }: FollowEnd): SendOutcome {
  if (failure instanceof RefusedMessage) return { status: 'refused', reason: failure.message }
  return { status: failure && unconfirmed ? 'missing' : 'accepted' }
}

/** Shows the message at once, sends it and follows its answer. Resolves when the answer has ended; never rejects. */
export async function sendMessage(
  conversationId: string,
  text: string,
  options: SendOptions = {},
): Promise<SendOutcome> {
  const { messages, streaming } = getConversation(conversationId)
  if (streaming) return { status: 'refused', reason: textsIn(getLanguage(), sendingTexts)('send.busy') }
  noteSendTime(conversationId)

  const last = options.replaceLast ? messages.findLast(isUserMessage) : undefined
  const place = last ? messages.indexOf(last) : messages.length
  const question = newQuestion(text, options, messages, last)
  const answer = newAnswer({ streaming: true })
  patchConversation(conversationId, {
    loaded: true,
    streaming: true,
    messages: [...messages.slice(0, place), question, answer],
  })

  function holdQueue(end: FollowEnd) {
    if (outcomeOf(end).status === 'accepted') return
    pauseQueue(question.unconfirmed.options.draftId ?? conversationId, { cause: 'unsent' })
  }
  const source = (signal: AbortSignal) => deliver(conversationId, question, messages.slice(place), signal)
  return outcomeOf(await readChatStream(conversationId, answer.id, source, holdQueue))
}

function withRefusalLine(messages: ChatMessage[], reason: string): ChatMessage[] {
  const last = messages.at(-1)
  const line = { kind: 'error', message: reason } as const
  if (last?.role !== 'assistant') return [...messages, newAnswer({ parts: [line] })]
  const parts = last.parts.at(-1)?.kind === 'error' ? last.parts.with(-1, line) : [...last.parts, line]
  return messages.with(-1, { ...last, parts })
}

/**
 * Asks the last user message again; one that never reached the server goes anew, with its own files and options.
 * A refusal is shown under the answer that stays. Nothing happens while an answer is being written.
 */
export async function regenerateLast(conversationId: string): Promise<SendOutcome | undefined> {
  const { messages, streaming } = getConversation(conversationId)
  const question = messages.findLast(isUserMessage)
  if (!question || streaming) return undefined
  const outcome = await sendMessage(conversationId, question.text, { replaceLast: true })
  if (outcome.status === 'refused' && !getConversation(conversationId).streaming) {
    updateMessages(conversationId, (current) => withRefusalLine(current, outcome.reason))
  }
  return outcome
}
