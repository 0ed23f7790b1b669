// Messages that the server has not received. The history does not contain them, so they are added to it after each
// request.

import { fetchOlderPagesUntil } from '#core/chat/fetchHistory.ts'
import {
  findSentMessage,
  type HistoryPage,
  type HistoryRecord,
  type RecordId,
  type UserRecord,
} from '#core/chat/historyRecords.ts'
import { createUnsentErrorPart, isUnconfirmed, isUserMessage, messagesOfTurn, newAnswer } from './messageParts.ts'
import type { ChatMessage, UnconfirmedMessage } from './messageTypes.ts'

/** Returns the history row that proves that the server has received the message. */
export function findSentRow({ text, attachments, unconfirmed }: UnconfirmedMessage, rows: HistoryRecord[]) {
  const others = rows.filter((row) => row.role === 'user' && !unconfirmed.twinIds?.includes(row.id))
  return findSentMessage(others, text, unconfirmed.knownIds, attachments)
}

/**
 * Returns the history row that contains the message's text. That can also be the row of the message that should have
 * been replaced, if both texts are equal.
 */
export function findRowWithText(question: UnconfirmedMessage, rows: HistoryRecord[]) {
  const { replacedId } = question.unconfirmed
  const replaced = rows.find((row): row is UserRecord => row.role === 'user' && row.id === replacedId)
  return findSentRow(question, rows) ?? (replaced && findSentMessage([replaced], question.text, []))
}

/** Fetches older pages until it is clear for each message whether the server has received it. */
export function fetchPagesBackToUnsent(
  id: string,
  newest: HistoryPage,
  unsent: UnconfirmedMessage[],
  signal: AbortSignal,
) {
  return fetchOlderPagesUntil(id, newest, signal, (rows) =>
    unsent.every(
      (question) => findSentRow(question, rows) || rows.some((row) => question.unconfirmed.knownIds.includes(row.id)),
    ),
  )
}

const toUserRecords = (messages: ChatMessage[]): UserRecord[] =>
  messages
    .filter(isUserMessage)
    .flatMap(({ dbId, at, text, attachments }) =>
      dbId === undefined ? [] : { role: 'user', id: dbId, at, content: text, attachments },
    )

/** Returns the index at which to insert an unsent message: before the first message that was written later. */
function findOriginalIndex(messages: ChatMessage[], knownIds: RecordId[]): number {
  const ids = messages.map((message) => (isUserMessage(message) ? message.dbId : undefined))
  const lastKnown = ids.findLastIndex((id) => id !== undefined && knownIds.includes(id))
  const nextIndex = ids.findIndex((id, index) => index > lastKnown && id !== undefined)
  return nextIndex < 0 ? messages.length : nextIndex
}

export const createUnsentErrorAnswer = (reason?: string) => newAnswer({ parts: [createUnsentErrorPart(reason)] })

export function removeUnsentTurns(messages: ChatMessage[]): ChatMessage[] {
  const unsent = messages.filter(isUnconfirmed).flatMap((question) => messagesOfTurn(messages, question))
  return messages.filter((message) => !unsent.includes(message))
}

/**
 * Inserts the unsent messages that the server has not received, each at its original position, but never after the
 * `running` turn.
 */
export function insertUnsentTurns(recorded: ChatMessage[], unsent: UnconfirmedMessage[], running: ChatMessage[] = []) {
  const merged = [...recorded]
  const rows = toUserRecords([...recorded, ...running])
  const arrived: UserRecord[] = []
  for (const question of unsent) {
    // Each row can confirm only one message. Skip the rows that have already confirmed a message.
    const free = rows.filter((row) => !arrived.includes(row))
    const row = findRowWithText(question, free)
    if (row) arrived.push(row)
    else {
      // The message that this edit should have replaced is still in the history, and newer messages may follow it. So
      // the edit can no longer replace it.
      const options = { ...question.unconfirmed.options, replaceLast: false }
      const twinIds = [...(question.unconfirmed.twinIds ?? []), ...arrived.map(({ id }) => id)]
      const updated = { ...question, unconfirmed: { ...question.unconfirmed, options, twinIds } }
      merged.splice(findOriginalIndex(merged, question.unconfirmed.knownIds), 0, updated, createUnsentErrorAnswer())
    }
  }
  return [...merged, ...running]
}
