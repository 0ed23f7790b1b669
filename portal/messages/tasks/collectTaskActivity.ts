import type { AssistantRecord, HistoryPage, HistoryRecord, ToolRecord } from '#core/chat/historyRecords.ts'

export type ActivityRow = AssistantRecord | ToolRecord
export type Activity = Omit<HistoryPage, 'messages'> & { messages: ActivityRow[] }

const isActivity = (row: HistoryRecord): row is ActivityRow =>
  row.role === 'tool' || (row.role === 'assistant' && Boolean(row.content?.trim()))

/** A row without an id is known by all that it says. */
export const activityKey = (row: ActivityRow) => `${row.role}:${row.id ?? JSON.stringify(row)}`

/** From pages that stand newest first, the rows oldest first: each once, at its oldest place, in its newest form. */
export function collectTaskActivity(pages: Array<Pick<HistoryPage, 'messages'>>): ActivityRow[] {
  const rows = pages.toReversed().flatMap(({ messages }) => messages.filter(isActivity))
  return [...new Map(rows.map((row) => [activityKey(row), row])).values()]
}
