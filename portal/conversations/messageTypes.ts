import type { AttachmentInfo } from '#core/chat/attachments.ts'
import type { ChatSendOptions } from '#core/chat/chatRequest.ts'
import type { HistoryCursor, RecordId, ToolStep, UsageRecord } from '#core/chat/historyRecords.ts'
import type { RetryNotice } from '#core/chat/streamEvents.ts'

/** Why an answer is missing or incomplete. The message view has a text and an action for each reason. */
export type ErrorReason = 'retomando' | 'sin_respuesta' | 'cortada' | 'no_llego' | 'conexion'

type TextPart = { kind: 'text'; text: string }
type ReasoningPart = { kind: 'reasoning'; text: string; ms?: number }
/** A step in progress. Exists only while the answer is being written. */
export type RunningPart = { kind: 'running'; name: string; args?: unknown }
export type ToolPart = { kind: 'tool' } & ToolStep
type RetryPart = { kind: 'retry' } & RetryNotice
/** An error. It has either a `motivo`, for which the message view has a text, or a `message` to show. */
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

/** The screen from which a message is sent again, and the draft id of its composer. */
export type ResendOrigin = Pick<ChatSendOptions, 'seccion' | 'contexto'> & { draftId?: string }

/**
 * What is needed to send the message again, and to find its row in the history if the server has received it after all.
 */
type Unconfirmed = {
  /** The key of the copy in the browser's storage. All attempts to send this text share it. */
  key: string
  options: ChatSendOptions
  /** The ids of earlier user messages. Only a row with another id can be this message. */
  knownIds: RecordId[]
  /**
   * The id of the message that this one replaces. If both have the same text, the server has the text even if this
   * attempt fails.
   */
  replacedId?: RecordId
  /** The ids of other messages with the same text. Their rows do not prove that this message has arrived. */
  twinIds?: RecordId[]
  /** Whether the message had files, which are lost after a reload. */
  filesLost?: boolean
}

export type UserMessage = {
  /** Identifies the message in this page only. The order of ids has no meaning. */
  id: number
  role: 'user'
  at: number
  text: string
  attachments?: AttachmentInfo[]
  /** The company that the message is about, empty for all. Only the page that sent the message knows it. */
  sociedad?: string
  /** Whether the server's record contains no text that can be shown. */
  unreadable?: true
  /** Undefined until the server has announced the message's id. */
  dbId?: RecordId
  /** Set until the server has confirmed that it has the message. */
  unconfirmed?: Unconfirmed
}

export type UnconfirmedMessage = UserMessage & Required<Pick<UserMessage, 'unconfirmed'>>

/**
 * An answer with all its steps. If the answer is missing, the only part is an error. A compaction, where the server has
 * summarized the older messages, begins another `AssistantMessage`.
 */
export type AssistantMessage = {
  id: number
  role: 'assistant'
  /** Undefined while the answer is being written. */
  at?: number
  parts: MessagePart[]
  streaming: boolean
  ms?: number
  usage?: UsageRecord[]
}

export type ChatMessage = UserMessage | AssistantMessage

export type ConversationState = {
  /** Oldest first. Contains the whole conversation only if `loaded` is true and `more` is false. */
  messages: ChatMessage[]
  /**
   * Whether at least the newest messages have been loaded. This happens when the user opens the conversation, or while
   * it is being answered.
   */
  loaded: boolean
  streaming: boolean
  cursor: HistoryCursor
  /** Whether there are older pages. */
  more: boolean
  loadingOlder: boolean
  /** Truthy if the user's permissions hide a part of the conversation. */
  ocultos?: boolean | number
  /** The title that the stream has announced. */
  title?: string
  reconnecting?: boolean
  stopping?: boolean
  /** Whether the last request to stop failed, so that the server may still be working. */
  stopFailed?: boolean
}

export type SendOutcome =
  /** The message is in the transcript, and its answer has ended or was stopped by the user. */
  | { status: 'accepted' }
  /**
   * The message cannot be sent from the transcript, for example because the session has expired or an attached file has
   * changed. The transcript is the same as before. The caller returns the message to its composer or queue and shows
   * `reason`.
   */
  | { status: 'rejected'; reason: string }
  /** The server has rejected or not confirmed the message. The transcript shows it with a button to send it again. */
  | { status: 'missing'; stopped?: true }
