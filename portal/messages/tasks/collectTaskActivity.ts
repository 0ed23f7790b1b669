import type { AssistantRecord, HistoryPage, HistoryRecord, ToolRecord } from '#core/chat/historyRecords.ts'

export type ActivityRow = AssistantRecord | ToolRecord
export type Activity = Omit<HistoryPage, 'messages'> & { messages: ActivityRow[] }

const isActivityRow = (row: HistoryRecord): row is ActivityRow =>
  row.role === 'tool' || (row.role === 'assistant' && Boolean(row.content?.trim()))

/** Returns a key for a row. A row without an id is identified by its whole content. */
export const activityRowKey = (row: ActivityRow) => `${row.role}:${row.id ?? JSON.stringify(row)}`

/**
 * Joins the rows of all pages, oldest row first. `pages` begins with the newest page. If two pages contain the same
 * row, the content of the newer page is used.
 */
export function collectTaskActivity(pages: Array<Pick<HistoryPage, 'messages'>>): ActivityRow[] {
  const rows = pages.toReversed().flatMap(({ messages }) => messages.filter(isActivityRow))
  return [...new Map(rows.map((row) => [activityRowKey(row), row])).values()]
}
