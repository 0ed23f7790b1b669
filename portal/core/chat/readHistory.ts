import { apiClient } from '../api/apiClient.ts'
import type { HistoryPage, RecordId } from './historyRecords.ts'

export const readNewestPage = (conversationId: string, signal: AbortSignal) =>
  apiClient.history(conversationId, undefined, signal)

/**
 * A turn of many steps can push its question off the newest page, and would then look as if it had never been asked.
 * Reads on backwards until the page holds that question, or any one when its id is not known.
 */
export async function reachQuestion(
  conversationId: string,
  newest: HistoryPage,
  signal: AbortSignal,
  questionId?: RecordId,
): Promise<HistoryPage> {
  let page = newest
  while (page.more && !page.messages.some((row) => row.role === 'user' && row.id === (questionId ?? row.id))) {
    const { messages, cursor, more } = await apiClient.history(conversationId, page.cursor, signal)
    page = { ...page, messages: [...messages, ...page.messages], cursor, more }
  }
  return page
}

export async function readLastTurn(conversationId: string, signal: AbortSignal, questionId?: RecordId) {
  return reachQuestion(conversationId, await readNewestPage(conversationId, signal), signal, questionId)
}
