// Messages that never reached the server. They are in no history, and must not be lost when one is loaded.

import { fetchOlderPagesUntil } from '#core/chat/fetchHistory.ts'
import {
  findSentRecord,
  type HistoryPage,
  type HistoryRecord,
  type RecordId,
  type UserRecord,
} from '#core/chat/historyRecords.ts'
import { createUnsentPart, isUnconfirmed, isUserMessage, newAnswer, turnOf } from './messageParts.ts'
import type { ChatMessage, UnconfirmedMessage } from './messageTypes.ts'

/** Returns the row that proves that the message has arrived. */
export function findSentRow({ text, attachments, unconfirmed }: UnconfirmedMessage, rows: HistoryRecord[]) {
  const others = rows.filter((row) => row.role === 'user' && !unconfirmed.twinIds?.includes(row.id))
  return findSentRecord(others, text, unconfirmed.knownIds, attachments)
}

/**
 * Returns the row that contains the message: its own, or that of the question with the same text which it should have
 * replaced.
 */
export function findRowContaining(question: UnconfirmedMessage, rows: HistoryRecord[]) {
  const { replacedId } = question.unconfirmed
  const replaced = rows.find((row): row is UserRecord => row.role === 'user' && row.id === replacedId)
  return findSentRow(question, rows) ?? (replaced && findSentRecord([replaced], question.text, []))
}

/** Loads older pages until they show for each of these messages whether the server has it. */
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

const toUserRows = (messages: ChatMessage[]): UserRecord[] =>
  messages
    .filter(isUserMessage)
    .flatMap(({ dbId, at, text, attachments }) =>
      dbId === undefined ? [] : { role: 'user', id: dbId, at, content: text, attachments },
    )

/** Returns the position at which the unsent message was written: the index of the first later message. */
function originalIndex(messages: ChatMessage[], knownIds: RecordId[]): number {
  const ids = messages.map((message) => (isUserMessage(message) ? message.dbId : undefined))
  const lastKnown = ids.findLastIndex((id) => id !== undefined && knownIds.includes(id))
  const nextIndex = ids.findIndex((id, index) => index > lastKnown && id !== undefined)
  return nextIndex < 0 ? messages.length : nextIndex
}

export const createUnsentError = (reason?: string) => newAnswer({ parts: [createUnsentPart(reason)] })

export function withoutUnsentTurns(messages: ChatMessage[]): ChatMessage[] {
  const unsent = messages.filter(isUnconfirmed).flatMap((question) => turnOf(messages, question))
  return messages.filter((message) => !unsent.includes(message))
}

/**
 * Inserts each of `unsent` that the server does not have at its original position, but never after the `running` turn.
 */
export function withUnsentTurns(recorded: ChatMessage[], unsent: UnconfirmedMessage[], running: ChatMessage[] = []) {
  const merged = [...recorded]
  const rows = toUserRows([...recorded, ...running])
  const arrived: UserRecord[] = []
  for (const question of unsent) {
    // Each row can confirm only one message, so skip the rows that have confirmed another one.
    const free = rows.filter((row) => !arrived.includes(row))
    const row = findRowContaining(question, free)
    if (row) arrived.push(row)
    else {
      // An unsent edit can no longer replace its turn: the history still contains that turn, and newer ones may have
      // followed.
      const options = { ...question.unconfirmed.options, replaceLast: false }
      const twinIds = [...(question.unconfirmed.twinIds ?? []), ...arrived.map(({ id }) => id)]
      const updated = { ...question, unconfirmed: { ...question.unconfirmed, options, twinIds } }
      merged.splice(originalIndex(merged, question.unconfirmed.knownIds), 0, updated, createUnsentError())
    }
  }
  return [...merged, ...running]
}
