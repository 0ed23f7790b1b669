import type { AttachmentInfo } from './attachments.ts'

/** The server's id of a message. */
export type RecordId = number | string
/** Names the page before the one it came with. */
export type HistoryCursor = number | string

/** The tokens and the milliseconds of one model call. */
export type UsageRecord = { input?: number; cached?: number; output?: number; ms?: number }

/** What a tool was given and what it answered has no promised shape: read it with `asRecord` and its kin. */
export type ToolStep = { name: string; args?: unknown; ok: boolean; result?: unknown; ms?: number }

export type UserRecord = {
  role: 'user'
  id: RecordId
  at: number
  content: string
  attachments?: AttachmentInfo[]
  /** Its `content` was no text. */
  unreadable?: true
}
export type AssistantRecord = {
  role: 'assistant'
  id?: RecordId
  content?: string
  reasoning?: string
  reasoningMs?: number
  at?: number
  ms?: number
}
/** A row of any role that is not listed here is a tool row too. */
export type ToolRecord = { role: 'tool'; id?: RecordId; at?: number } & ToolStep

export type HistoryRecord =
  | UserRecord
  | AssistantRecord
  | ToolRecord
  | ({ role: 'usage'; id?: RecordId } & UsageRecord)
  | { role: 'compaction'; at?: number }
  /** In the place of a row that failed the check. */
  | { role: 'unreadable' }

export type HistoryPage = {
  /** Oldest first. */
  messages: HistoryRecord[]
  cursor: HistoryCursor
  more: boolean
  /** Truthy when the user's access hides a part of the conversation. */
  ocultos?: boolean | number
  /** A run of this conversation is going on now. */
  en_curso?: boolean
  /** The server will take up an unanswered request by itself. */
  retomando?: boolean
}

/**
 * The row of a message that was just sent. People repeat themselves ("sí", "dale"), so the text alone proves nothing:
 * the row must come after every message that was known before the send.
 */
export function findSentRecord(records: HistoryRecord[], text: string, knownIds: RecordId[]): UserRecord | undefined {
  const rows = records.filter((record) => record.role === 'user')
  const newRows = rows.slice(rows.findLastIndex(({ id }) => knownIds.includes(id)) + 1)
  return newRows.findLast(({ content }) => content.trim() === text.trim())
}
