import type { AttachmentInfo } from './attachments.ts'

/** The server's id of a message. */
export type RecordId = number | string
/** Identifies the page before the one with which it was sent. */
export type HistoryCursor = number | string

/** The tokens and the duration of one model call. */
export type UsageRecord = { input?: number; cached?: number; output?: number; ms?: number }

/** One call of a tool. `args` and `result` can have any shape: read them with `asRecord` and similar functions. */
export type ToolStep = { name: string; args?: unknown; ok: boolean; result?: unknown; ms?: number }

export type UserRecord = {
  role: 'user'
  id: RecordId
  at: number
  content: string
  attachments?: AttachmentInfo[]
  /** Set if `content` was not a text. */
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
/** A tool call. Rows with a role that is not listed here are tool calls too. */
export type ToolRecord = { role: 'tool'; id?: RecordId; at?: number } & ToolStep

export type HistoryRecord =
  | UserRecord
  | AssistantRecord
  | ToolRecord
  | ({ role: 'usage'; id?: RecordId } & UsageRecord)
  | { role: 'compaction'; at?: number }
  /** Replaces a row that failed the check. */
  | { role: 'unreadable' }

export type HistoryPage = {
  /** Oldest first. */
  messages: HistoryRecord[]
  cursor: HistoryCursor
  more: boolean
  /** Truthy if the user's permissions hide a part of the conversation. */
  ocultos?: boolean | number
  /** Whether the assistant is working on this conversation now. */
  en_curso?: boolean
  /** Whether the server will resume an unanswered request by itself. */
  retomando?: boolean
}

/**
 * Returns the row of a message that was just sent. Users repeat themselves ("sí", "dale"), so the text alone proves
 * nothing: the row must come after every message that was known before sending. Another tab or a phone may since have
 * sent the same text, or none, with another file. The server may have renamed or converted a file, so that one counts as
 * another only if both its name and its size differ.
 */
export function findSentRecord(
  records: HistoryRecord[],
  text: string,
  knownIds: RecordId[],
  files: AttachmentInfo[] = [],
): UserRecord | undefined {
  const rows = records.filter((record) => record.role === 'user')
  const newRows = rows.slice(rows.findLastIndex(({ id }) => knownIds.includes(id)) + 1)
  const isSentFile = ({ name, size }: AttachmentInfo) => files.some((file) => file.name === name || file.size === size)
  return newRows.findLast(
    ({ content, attachments }) =>
      content.trim() === text.trim() && (!files.length || !attachments || attachments.some(isSentFile)),
  )
}
