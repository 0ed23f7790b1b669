import { apiClient } from '../api/apiClient.ts'
import { checkHistoryPage } from './checkRecords.ts'
import type { HistoryCursor, HistoryPage, RecordId, UserRecord } from './historyRecords.ts'

export async function readPage(conversationId: string, before: HistoryCursor | undefined, signal?: AbortSignal) {
  return checkHistoryPage(await apiClient.history(conversationId, before, signal))
}

export const readNewestPage = (conversationId: string, signal: AbortSignal) =>
  readPage(conversationId, undefined, signal)

/** Reads on backwards from `newest` until the user's rows that it holds are `enough`, or the conversation begins. */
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
 * A turn of many steps can push its question off the newest page, and would then look as if it had never been asked.
 * Reads on backwards until the page holds that question, or any one when its id is not known.
 */
export function readBackToQuestion(
  conversationId: string,
  newest: HistoryPage,
  signal: AbortSignal,
  questionId?: RecordId,
) {
  return readBackUntil(conversationId, newest, signal, (rows) => rows.some(({ id }) => id === (questionId ?? id)))
}
