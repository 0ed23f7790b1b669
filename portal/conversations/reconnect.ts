// What to do when a stream is lost: ask the history, for as long as it takes, what became of the turn.
import { hasStatus } from '#core/api/errors.ts'
import { abortableDelay } from '#core/api/timing.ts'
import { findSentRecord, type HistoryPage } from '#core/chat/historyRecords.ts'
import { readLastTurn } from '#core/chat/readHistory.ts'
import { checkTail, historyToMessages } from './history.ts'
import { isUserMessage } from './messageParts.ts'
import type { ChatMessage, UserMessage } from './messageTypes.ts'
import type { TurnWriter } from './turnWriter.ts'

const ROUND_MS = 1500

/** The message that was sent never reached the server. */
export class UnacceptedMessage extends Error {
  override name = 'UnacceptedMessage'
}

async function pollHistory(turn: TurnWriter, signal: AbortSignal): Promise<HistoryPage> {
  while (true) {
    await abortableDelay(ROUND_MS, signal)
    try {
      return await readLastTurn(turn.conversationId, signal, turn.question()?.dbId)
    } catch (error) {
      if (hasStatus(error, 401, 403, 404)) throw error
    }
  }
}

/** The server's record of the turn takes the place of what this page saw of it. What came before stays. */
function withRecordedTurn(messages: ChatMessage[], question: UserMessage | undefined, page: HistoryPage) {
  const recorded = historyToMessages(page.messages)
  const asked = recorded.findIndex((message) => message.role === 'user' && message.dbId === question?.dbId)
  const start = asked < 0 ? recorded.findLastIndex(isUserMessage) : asked
  if (start < 0) return recorded
  return [...messages.slice(0, question ? messages.indexOf(question) : -1), ...recorded.slice(start)]
}

/** Answers whether the run goes on. When it does not, the store holds the finished turn. */
export async function reconnect(turn: TurnWriter, signal: AbortSignal): Promise<boolean> {
  turn.flush()
  turn.update(() => ({ reconnecting: true }))
  const page = await pollHistory(turn, signal)
  signal.throwIfAborted()

  const question = turn.question()
  if (question?.unconfirmed) {
    const record = findSentRecord(page.messages, question.text, question.unconfirmed.knownIds)
    if (!record) throw new UnacceptedMessage()
    turn.confirm(record.id)
  }

  if (page.en_curso) turn.rewind()
  turn.update(({ messages }) => ({
    reconnecting: false,
    messages: page.en_curso ? messages : checkTail(withRecordedTurn(messages, turn.question(), page), page.retomando),
  }))
  return Boolean(page.en_curso)
}
