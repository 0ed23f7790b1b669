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
  /** Never decreases, so that no id is used twice when a turn is replaced. */
  lastRowId: number
  uploads: Upload[]
  /** The files that the agent delivered, oldest first. */
  deliveredFiles: DeliveredFile[]
  tasks: ActiveTask[]
  /** For a task's own conversation, which no list shows: the conversation that started the task. */
  parent?: Conversation
  /** Whether the response says that some messages are hidden from this user. */
  hasHiddenMessages?: boolean
  /** The request that the agent offered in its last answer. It is carried out if the user answers "yes". */
  offer?: string
  run?: Run
  /** Creates the past messages of a sample conversation. `loadHistory` calls it once. */
  createHistory?: () => void
  /**
   * Set for a long sample conversation without delivered files. Otherwise the list of all files would create its
   * hundreds of messages.
   */
  hasNoFiles?: boolean
}

/**
 * Returns the conversation after creating the messages and files of a sample, if that has not happened yet. Always call
 * it before reading them.
 */
export function loadHistory(conversation: Conversation): Conversation {
  const { createHistory } = conversation
  conversation.createHistory = undefined
  createHistory?.()
  return conversation
}

/** Returns the files that were attached to a message. */
export const uploadsOf = ({ uploads }: Conversation, { attachments = [] }: Pick<UserRecord, 'attachments'> = {}) =>
  attachments.flatMap(({ name }) => uploads.findLast((upload) => upload.name === name) ?? [])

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

export function titleFor(text: string, uploads: Upload[]): string {
  const words = (text.split('\n')[0] || uploads[0]?.name || UNTITLED).replace(/[¿?¡!]|\.$/g, '').trim()
  return (words.length > 48 ? `${words.slice(0, 48).replace(/\s+\S*$/, '')}…` : words) || UNTITLED
}
