import type { AssistantRecord, HistoryPage, HistoryRecord, ToolRecord } from '#core/chat/historyRecords.ts'

export type ActivityRow = AssistantRecord | ToolRecord
export type Activity = Omit<HistoryPage, 'messages'> & { messages: ActivityRow[] }

const isActivityRow = (row: HistoryRecord): row is ActivityRow =>
  row.role === 'tool' || (row.role === 'assistant' && Boolean(row.content?.trim()))

/** Returns a key for a row. Without an id, the whole content identifies the row. */
export const activityKey = (row: ActivityRow) => `${row.role}:${row.id ?? JSON.stringify(row)}`

/**
 * Joins pages, newest first, to a list of rows, oldest first. A row that occurs twice keeps its older position and its
 * newer content.
 */
export function collectTaskActivity(pages: Array<Pick<HistoryPage, 'messages'>>): ActivityRow[] {
  const rows = pages.toReversed().flatMap(({ messages }) => messages.filter(isActivityRow))
  return [...new Map(rows.map((row) => [activityKey(row), row])).values()]
}
