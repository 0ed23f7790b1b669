// After a lost stream, polls the history until that shows what has become of the turn.
import { hasStatus } from '#core/api/errors.ts'
import { abortableDelay } from '#core/api/timing.ts'
import { fetchNewestPage, fetchPagesBackToQuestion } from '#core/chat/fetchHistory.ts'
import type { HistoryPage } from '#core/chat/historyRecords.ts'
import { checkTail, historyToMessages } from './history.ts'
import { isUnconfirmed, isUserMessage } from './messageParts.ts'
import type { ChatMessage, UserMessage } from './messageTypes.ts'
import type { TurnWriter } from './turnWriter.ts'
import { fetchPagesBackToUnsent, findSentRow, withoutUnsentTurns, withUnsentTurns } from './unsent.ts'

const POLL_MS = 1500

/** Thrown if the message never reached the server. */
export class UnacceptedMessage extends Error {
  override name = 'UnacceptedMessage'
}

/**
 * Fetches the history back to the turn's question. If the server does not have the question, fetches back to the
 * messages before it.
 */
async function fetchTurnPage(turn: TurnWriter, signal: AbortSignal): Promise<HistoryPage> {
  const { conversationId: id } = turn
  const question = turn.findQuestion()
  const newest = await fetchNewestPage(id, signal)
  if (question && isUnconfirmed(question)) return fetchPagesBackToUnsent(id, newest, [question], signal)
  return fetchPagesBackToQuestion(id, newest, signal, question?.dbId)
}

/** Returns whether the history contains the turn's question, and marks it as confirmed if so. */
function confirmIfOnPage(page: HistoryPage, turn: TurnWriter): boolean {
  const question = turn.findQuestion()
  if (!question || !isUnconfirmed(question)) return true
  const row = findSentRow(question, page.messages)
  if (row) turn.confirm(row.id)
  return Boolean(row)
}

/**
 * Fetches the history once, and marks the question as confirmed if it is there. If the request fails, the question
 * stays unconfirmed, and the history is checked again before the question is sent again.
 */
export async function fetchAndConfirm(turn: TurnWriter, signal: AbortSignal) {
  const page = await fetchTurnPage(turn, signal).catch(() => undefined)
  if (page) confirmIfOnPage(page, turn)
  return page
}

async function pollHistory(turn: TurnWriter, signal: AbortSignal): Promise<HistoryPage> {
  while (true) {
    await abortableDelay(POLL_MS, signal)
    try {
      return await fetchTurnPage(turn, signal)
    } catch (error) {
      if (hasStatus(error, 401, 403, 404)) throw error
    }
  }
}

/** Returns the messages with the question's turn replaced by the server's record of it. Earlier turns stay. */
function withRecordedTurn(messages: ChatMessage[], question: UserMessage | undefined, page: HistoryPage) {
  const recorded = historyToMessages(page.messages)
  const questionIndex = recorded.findIndex((message) => message.role === 'user' && message.dbId === question?.dbId)
  const start = questionIndex < 0 ? recorded.findLastIndex(isUserMessage) : questionIndex
  const turn = checkTail(recorded.slice(Math.max(start, 0)), page.retomando)
  // Replace everything from the first message that `turn` contains. If an earlier attempt to send the question had
  // arrived, `turn` also contains later messages that may already be on screen.
  const ids = turn.filter(isUserMessage).map(({ dbId }) => dbId)
  const from = messages.findIndex(
    (message) => message === question || (isUserMessage(message) && ids.includes(message.dbId)),
  )
  const before = start < 0 ? [] : withoutUnsentTurns(messages.slice(0, from))
  return withUnsentTurns([...before, ...turn], messages.filter(isUnconfirmed))
}

/** Returns whether the run is still active. If it is not, the store now contains the finished turn. */
export async function reconnect(turn: TurnWriter, signal: AbortSignal): Promise<boolean> {
  turn.flushAll()
  turn.update(() => ({ reconnecting: true }))
  const page = await pollHistory(turn, signal)
  signal.throwIfAborted()

  if (!confirmIfOnPage(page, turn)) throw new UnacceptedMessage()

  turn.update(({ messages }) => ({
    reconnecting: false,
    messages: page.en_curso ? messages : withRecordedTurn(messages, turn.findQuestion(), page),
  }))
  return Boolean(page.en_curso)
}
