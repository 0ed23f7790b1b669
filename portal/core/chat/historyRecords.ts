import type { AttachmentInfo } from './attachments.ts'

/** The server's id of a message. */
export type RecordId = number | string
/** Identifies the next older page of a history. The server sends it with each page. */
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
 * Finds a message that was just sent. The text alone is not enough, because users repeat themselves ("sí", "dale"). So
 * the message must be newer than `knownIds`, and one of its `files` must match. The server may have renamed or
 * converted a file, so its name or its size is enough.
 */
export function findSentMessage(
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
