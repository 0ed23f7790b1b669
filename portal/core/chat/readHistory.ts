import { apiClient } from '../api/apiClient.ts'
import { checkHistoryPage } from './checkRecords.ts'
import type { HistoryCursor, HistoryPage, RecordId, UserRecord } from './historyRecords.ts'

export async function readPage(conversationId: string, before: HistoryCursor | undefined, signal?: AbortSignal) {
  return checkHistoryPage(await apiClient.history(conversationId, before, signal))
}

export const readNewestPage = (conversationId: string, signal: AbortSignal) =>
  readPage(conversationId, undefined, signal)

/** Adds older pages to `newest` until `enough` accepts the user messages in them, or the conversation begins. */
export async function readBackUntil(
  conversationId: string,
  newest: HistoryPage,
  signal: AbortSignal,
  enough: (questions: UserRecord[]) => boolean,
): Promise<HistoryPage> {
  let page = newest
  while (page.more && !enough(page.messages.filter((row) => row.role === 'user'))) {
    const { messages, cursor, more } = await readPage(conversationId, page.cursor, signal)
    page = { ...page, messages: [...messages, ...page.messages], cursor, more: more && cursor !== page.cursor }
  }
  return page
}

/**
 * Fetches older pages until they contain the user message `questionId`, or any user message if the id is unknown. An
 * answer with many steps can push its question off the newest page, which would then look as if nobody had asked.
 */
export function readBackToQuestion(
  conversationId: string,
  newest: HistoryPage,
  signal: AbortSignal,
  questionId?: RecordId,
) {
  return readBackUntil(conversationId, newest, signal, (rows) => rows.some(({ id }) => id === (questionId ?? id)))
}
