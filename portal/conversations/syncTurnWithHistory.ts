// If a stream breaks off, polls the history until it is clear whether the server is still answering, has finished or
// never received the question.
import { hasStatus } from '#core/api/errors.ts'
import { abortableDelay } from '#core/api/timing.ts'
import { fetchNewestHistoryPage, fetchPagesBackToQuestion } from '#core/chat/fetchHistory.ts'
import type { HistoryPage } from '#core/chat/historyRecords.ts'
import { checkTail, historyToMessages } from './history.ts'
import { isUnconfirmed, isUserMessage } from './messageParts.ts'
import type { ChatMessage, UserMessage } from './messageTypes.ts'
import type { TurnWriter } from './turnWriter.ts'
import { fetchPagesBackToUnsent, findSentRow, insertUnsentTurns, removeUnsentTurns } from './unsent.ts'

const POLL_MS = 1500

/** Thrown if the message never reached the server. */
export class UnacceptedMessage extends Error {
  override name = 'UnacceptedMessage'
}

/**
 * Fetches history pages until they contain the turn's question or, if the server never received it, an older message.
 */
async function fetchHistoryOfTurn(turn: TurnWriter, signal: AbortSignal): Promise<HistoryPage> {
  const { conversationId: id } = turn
  const question = turn.findQuestion()
  const newest = await fetchNewestHistoryPage(id, signal)
  if (question && isUnconfirmed(question)) return fetchPagesBackToUnsent(id, newest, [question], signal)
  return fetchPagesBackToQuestion(id, newest, signal, question?.dbId)
}

/** Returns whether the history contains the turn's question, and marks it as confirmed if so. */
function confirmQuestionIfRecorded(page: HistoryPage, turn: TurnWriter): boolean {
  const question = turn.findQuestion()
  if (!question || !isUnconfirmed(question)) return true
  const row = findSentRow(question, page.messages)
  if (row) turn.confirm(row.id)
  return Boolean(row)
}

/**
 * Fetches the history once, and marks the question as confirmed if the history contains it. If the request fails, the
 * question stays unconfirmed, and is checked again before it is resent.
 */
export async function fetchAndConfirmQuestion(turn: TurnWriter, signal: AbortSignal) {
  const page = await fetchHistoryOfTurn(turn, signal).catch(() => undefined)
  if (page) confirmQuestionIfRecorded(page, turn)
  return page
}

async function pollHistory(turn: TurnWriter, signal: AbortSignal): Promise<HistoryPage> {
  while (true) {
    await abortableDelay(POLL_MS, signal)
    try {
      return await fetchHistoryOfTurn(turn, signal)
    } catch (error) {
      if (hasStatus(error, 401, 403, 404)) throw error
    }
  }
}

/** Replaces the turn of `question` with the server's record of it. Keeps all earlier turns. */
function replaceTurnWithRecord(messages: ChatMessage[], question: UserMessage | undefined, page: HistoryPage) {
  const recorded = historyToMessages(page.messages)
  const questionIndex = recorded.findIndex((message) => message.role === 'user' && message.dbId === question?.dbId)
  const start = questionIndex < 0 ? recorded.findLastIndex(isUserMessage) : questionIndex
  const turn = checkTail(recorded.slice(Math.max(start, 0)), page.retomando)
  // If an earlier attempt to send the question had arrived, `turn` also contains later messages, which may already be
  // on screen. So replace everything from the first message of `turn`.
  const ids = turn.filter(isUserMessage).map(({ dbId }) => dbId)
  const from = messages.findIndex(
    (message) => message === question || (isUserMessage(message) && ids.includes(message.dbId)),
  )
  const before = start < 0 ? [] : removeUnsentTurns(messages.slice(0, from))
  return insertUnsentTurns([...before, ...turn], messages.filter(isUnconfirmed))
}

/**
 * After a lost stream, checks in the history how the turn has continued. Returns true if the server is still answering.
 * Otherwise writes the finished turn into the store and returns false.
 */
export async function syncTurnWithHistory(turn: TurnWriter, signal: AbortSignal): Promise<boolean> {
  turn.flushAll()
  turn.update(() => ({ reconnecting: true }))
  const page = await pollHistory(turn, signal)
  signal.throwIfAborted()

  if (!confirmQuestionIfRecorded(page, turn)) throw new UnacceptedMessage()

  turn.update(({ messages }) => ({
    reconnecting: false,
    messages: page.en_curso ? messages : replaceTurnWithRecord(messages, turn.findQuestion(), page),
  }))
  return Boolean(page.en_curso)
}
