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
  /** The key of the message's copy in the browser's storage. All attempts to send this text use the same key. */
  key: string
  options: ChatSendOptions
  /** The ids of the user's earlier messages. A history row with one of these ids cannot be this message. */
  knownIds: RecordId[]
  /**
   * The id of the message that this message replaces. If both texts are equal, the server already has the text, even if
   * sending fails.
   */
  replacedId?: RecordId
  /**
   * The ids of other messages with the same text. If the history contains one of them, this message may still be
   * missing.
   */
  twinIds?: RecordId[]
  /** Whether the message had files that were lost when the page was reloaded. */
  filesLost?: boolean
}

export type UserMessage = {
  /** Identifies the message in this page only. The order of ids has no meaning. */
  id: number
  role: 'user'
  at: number
  text: string
  attachments?: AttachmentInfo[]
  /**
   * The company that the message is about, or an empty text for all companies. Unknown after a reload, since the server
   * does not return it.
   */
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
 * An answer with all its steps. A missing answer has an error as its only part. When the server has summarized older
 * messages, the summary begins a new `AssistantMessage`.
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
  /** Whether the newest messages are in the store. True after the history was loaded, or after a message was sent. */
  loaded: boolean
  streaming: boolean
  cursor: HistoryCursor
  /** Whether there are older pages. */
  more: boolean
  loadingOlder: boolean
  /** Truthy if the user's permissions hide a part of the conversation. */
  ocultos?: boolean | number
  /** The new title of the conversation, if the stream has contained one. */
  title?: string
  reconnecting?: boolean
  stopping?: boolean
  /** Whether the last request to stop failed, so that the server may still be working. */
  stopFailed?: boolean
}

export type SendOutcome =
  /** The message is in the transcript. Its answer has ended, or the user has stopped the answer. */
  | { status: 'accepted' }
  /**
   * The message was rejected, for example because the session has expired or an attached file has changed. The
   * transcript is unchanged. The caller puts the message back into its composer or queue, and shows `reason`.
   */
  | { status: 'rejected'; reason: string }
  /**
   * The server has rejected or not confirmed the message. The transcript shows the message with a button to send it
   * again.
   */
  | { status: 'missing'; stopped?: true }
