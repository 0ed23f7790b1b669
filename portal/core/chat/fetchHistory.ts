import { apiClient } from '../api/apiClient.ts'
import type { HistoryCursor, HistoryPage, RecordId, UserRecord } from './historyRecords.ts'
import { parseHistoryPage } from './parseRecords.ts'

export async function fetchHistoryPage(
  conversationId: string,
  before: HistoryCursor | undefined,
  signal?: AbortSignal,
) {
  return parseHistoryPage(await apiClient.history(conversationId, before, signal))
}

export const fetchNewestHistoryPage = (conversationId: string, signal: AbortSignal) =>
  fetchHistoryPage(conversationId, undefined, signal)

/** Adds older pages to `newest` until `isEnough` accepts their user messages, or until there are no older pages. */
export async function fetchOlderPagesUntil(
  conversationId: string,
  newest: HistoryPage,
  signal: AbortSignal,
  isEnough: (questions: UserRecord[]) => boolean,
): Promise<HistoryPage> {
  let page = newest
  while (page.more && !isEnough(page.messages.filter((row) => row.role === 'user'))) {
    const { messages, cursor, more } = await fetchHistoryPage(conversationId, page.cursor, signal)
    page = { ...page, messages: [...messages, ...page.messages], cursor, more: more && cursor !== page.cursor }
  }
  return page
}

/**
 * Fetches older pages until they contain the user message `questionId`, or any user message if the id is unknown. If an
 * answer has many steps, its question may not be on the newest page.
 */
export function fetchPagesBackToQuestion(
  conversationId: string,
  newest: HistoryPage,
  signal: AbortSignal,
  questionId?: RecordId,
) {
  return fetchOlderPagesUntil(conversationId, newest, signal, (rows) =>
    rows.some(({ id }) => id === (questionId ?? id)),
  )
}
