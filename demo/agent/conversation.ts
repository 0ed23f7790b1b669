import { randomUUID } from 'node:crypto'
import type { ActiveTask } from '#core/api/workRecords.ts'
import type { AttachmentInfo } from '#core/chat/attachments.ts'
import type { HistoryPage, HistoryRecord, UserRecord } from '#core/chat/historyRecords.ts'
import type { ImportFile } from '#widgets/importFiles/readImportFile.ts'
import type { User } from '../accounts.ts'
import type { Run } from './run.ts'

const PAGE_ROWS = 60
export const UNTITLED = 'Nueva conversación'

export type StoredFile = { name: string; bytes: Uint8Array<ArrayBuffer> }
/** `table` contains the rows if the file is a readable spreadsheet or CSV file. */
export type Upload = AttachmentInfo & StoredFile & { id: string; table?: ImportFile }
export type DeliveredFile = StoredFile & {
  id: string
  createdAt: number
  sheets: Array<{ nombre: string; filas: number }>
}
export type HistoryRow = HistoryRecord & { id: number }

export type Conversation = {
  id: string
  title: string
  createdAt: number
  owner: User
  shared: boolean
  /** Oldest first. */
  rows: HistoryRow[]
  /** The id of the last added row. It never decreases: after the user edits a message, the new row gets a new id. */
  lastRowId: number
  uploads: Upload[]
  /** The files that the agent delivered, oldest first. */
  deliveredFiles: DeliveredFile[]
  tasks: ActiveTask[]
  /** The conversation that started this task. Set only for the conversation of a task, which is in no list. */
  parent?: Conversation
  /** Whether the response says that some messages are hidden from the user. The demonstration does not hide any. */
  hasHiddenMessages?: boolean
  /** The request that the agent offered in its last answer. It is carried out if the user answers "yes". */
  offer?: string
  run?: Run
  /** Creates the past messages of a sample conversation. `loadHistory` calls it once. */
  createHistory?: () => void
  /**
   * Whether a long sample conversation has no delivered files. The list of all files then does not need to create its
   * hundreds of messages.
   */
  hasNoFiles?: boolean
}

/**
 * Creates the messages and files of a sample conversation at the first call, and returns the conversation. Always call
 * this function before reading messages or files.
 */
export function loadHistory(conversation: Conversation): Conversation {
  const { createHistory } = conversation
  conversation.createHistory = undefined
  createHistory?.()
  return conversation
}

/** Returns the files that were attached to a message. */
export const findAttachedUploads = (
  { uploads }: Conversation,
  { attachments = [] }: Pick<UserRecord, 'attachments'> = {},
) => attachments.flatMap(({ name }) => uploads.findLast((upload) => upload.name === name) ?? [])

export function newConversation(owner: User, createdAt: number, fields: Partial<Conversation> = {}): Conversation {
  const empty = { rows: [], lastRowId: 0, uploads: [], deliveredFiles: [], tasks: [] }
  return { id: randomUUID(), title: UNTITLED, createdAt, owner, shared: false, ...empty, ...fields }
}

export function addHistoryRow(conversation: Conversation, record: HistoryRecord): number {
  const id = ++conversation.lastRowId
  conversation.rows.push({ ...record, id })
  return id
}

/** Returns a page of the history. It begins with a user's message, so that no answer is split between two pages. */
export function historyPage({ rows, run, hasHiddenMessages }: Conversation, before?: number): HistoryPage {
  const older = before ? rows.filter(({ id }) => id < before) : rows
  const start = older.findLastIndex(({ role }, index) => role === 'user' && index <= older.length - PAGE_ROWS)
  const messages = older.slice(Math.max(start, 0))
  return { messages, cursor: messages[0]?.id ?? 0, more: start > 0, en_curso: Boolean(run), ocultos: hasHiddenMessages }
}

export function createConversationTitle(text: string, uploads: Upload[]): string {
  const words = (text.split('\n')[0] || uploads[0]?.name || UNTITLED).replace(/[¿?¡!]|\.$/g, '').trim()
  return (words.length > 48 ? `${words.slice(0, 48).replace(/\s+\S*$/, '')}…` : words) || UNTITLED
}
