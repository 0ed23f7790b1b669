import type { AttachmentInfo } from '#core/chat/attachments.ts'
import type { ChatSendOptions } from '#core/chat/chatRequest.ts'
import type { HistoryCursor, RecordId, ToolStep, UsageRecord } from '#core/chat/historyRecords.ts'
import type { RetryNotice } from '#core/chat/streamEvents.ts'

/** Why an answer is missing or cut; the message view has a text and an action for each. */
export type ErrorReason = 'retomando' | 'sin_respuesta' | 'cortada' | 'no_llego' | 'conexion'

type TextPart = { kind: 'text'; text: string }
type ReasoningPart = { kind: 'reasoning'; text: string; ms?: number }
/** Exists only while the answer is being written. */
export type RunningPart = { kind: 'running'; name: string; args?: unknown }
export type ToolPart = { kind: 'tool' } & ToolStep
type RetryPart = { kind: 'retry' } & RetryNotice
/** With a `motivo`, the `message` is empty. */
export type ErrorPart = { kind: 'error'; message: string; motivo?: ErrorReason }

export type MessagePart =
  | TextPart
  | { kind: 'notice'; text: string }
  | ReasoningPart
  | RunningPart
  | ToolPart
  | RetryPart
  | ErrorPart
  | { kind: 'stopped' }
  | { kind: 'compaction'; at?: number }
  /** The server sent something here that could not be read. */
  | { kind: 'unreadable' }

/** The screen from which a message is asked again, and that screen's composer. */
export type Sender = Pick<ChatSendOptions, 'seccion' | 'contexto'> & { draftId?: string }

/** All that it takes to send a message anew, and to know its row if the server has it after all. */
type Unconfirmed = {
  /** Names its note in the storage, through all attempts to send these words. */
  key: string
  options: ChatSendOptions
  /** The user's messages that came before it. */
  knownIds: RecordId[]
  /** The row that it was to replace. With the same words in it, the message was only asked again and is safe there. */
  replacedId?: RecordId
  /** Later messages with the same words, whose rows are not its own. */
  twinIds?: RecordId[]
  /** It has outlasted a reload, which files do not. */
  filesLost?: boolean
}

export type UserMessage = {
  /** Gives identity in this page only; the order of ids means nothing. */
  id: number
  role: 'user'
  at: number
  text: string
  attachments?: AttachmentInfo[]
  /** The company that it was about, empty for all. Only the page that sent it knows. */
  sociedad?: string
  /** The server's record of it holds no text that can be shown. */
  unreadable?: true
  /** Absent until the server has named the message. */
  dbId?: RecordId
  /** Kept until the server shows that it has the message. */
  unconfirmed?: Unconfirmed
}

export type UnconfirmedMessage = UserMessage & Required<Pick<UserMessage, 'unconfirmed'>>

export type AssistantMessage = {
  id: number
  role: 'assistant'
  /** Absent while the answer is being written. */
  at?: number
  parts: MessagePart[]
  streaming: boolean
  ms?: number
  usage?: UsageRecord[]
}

export type ChatMessage = UserMessage | AssistantMessage

export type ConversationState = {
  /** Oldest first. */
  messages: ChatMessage[]
  loaded: boolean
  streaming: boolean
  cursor: HistoryCursor
  /** Older pages exist. */
  more: boolean
  loadingOlder: boolean
  /** The last try to read them failed: the transcript would seem to begin where it does not. */
  olderFailed?: boolean
  /** Truthy when the user's access hides a part of the conversation. */
  ocultos?: boolean | number
  /** As the stream announced it. */
  title?: string
  reconnecting?: boolean
  stopping?: boolean
  /** The server did not answer the last request to stop, so its work may go on. */
  stopFailed?: boolean
}

export type SendOutcome =
  /** The message stands in the transcript, and its answer has ended or was stopped by the user. */
  | { status: 'accepted' }
  /** The transcript is as it was before: the caller puts the message back where it came from, and shows `reason`. */
  | { status: 'refused'; reason: string }
  /** The server does not show the message. It stands in the transcript with a line that offers to send it again. */
  | { status: 'missing'; stopped?: true }
