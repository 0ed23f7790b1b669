import { asRecord } from '#base/values.ts'
import type { ToolStep } from '#core/chat/historyRecords.ts'
import type {
  AssistantMessage,
  ChatMessage,
  ErrorPart,
  ErrorReason,
  MessagePart,
  ToolPart,
  UnconfirmedMessage,
} from './messageTypes.ts'

let lastMessageId = 0

export const nextMessageId = () => ++lastMessageId

export const isUserMessage = (message: ChatMessage) => message.role === 'user'

export const isUnconfirmed = (message: ChatMessage): message is UnconfirmedMessage =>
  message.role === 'user' && message.unconfirmed !== undefined

/** Returns a message of the user with the answers that follow it. */
export function messagesOfTurn(messages: ChatMessage[], question: ChatMessage): ChatMessage[] {
  const from = messages.indexOf(question)
  const next = messages.findIndex((message, index) => index > from && isUserMessage(message))
  return messages.slice(from, next < 0 ? undefined : next)
}

export function newAnswer(fields: Partial<AssistantMessage> = {}): AssistantMessage {
  return { id: nextMessageId(), role: 'assistant', parts: [], streaming: false, ...fields }
}

/** Appends a part. If the new part and the last part are both text, joins them. */
export function appendPart(parts: MessagePart[], part: MessagePart, separator = ''): MessagePart[] {
  const last = parts.at(-1)
  if (part.kind !== 'text' || last?.kind !== 'text') return [...parts, part]
  return parts.with(-1, { kind: 'text', text: last.text + separator + part.text })
}

export const isStoppedToolError = (text: unknown) =>
  text === 'Se detuvo la tarea.' || text === 'Se detuvo antes de comenzar.'

export const wasStepStopped = ({ ok, result }: ToolStep) => !ok && isStoppedToolError(asRecord(result).error)

/**
 * Returns an object with the field `ms`, or an empty object if `ms` is not a number. Use it with the spread operator.
 */
export const optionalMsField = (ms: unknown) => (typeof ms === 'number' ? { ms } : {})

export function toToolPart({ name, args, ok, result, ms }: ToolStep): ToolPart {
  return { kind: 'tool', name, args, ok, result, ...optionalMsField(ms) }
}

export const createErrorPart = (motivo: ErrorReason): ErrorPart => ({ kind: 'error', message: '', motivo })

/**
 * Creates the error that is shown under an unsent message: the server's `reason`, or else that the message never
 * arrived.
 */
export const createUnsentErrorPart = (reason?: string): ErrorPart =>
  reason ? { kind: 'error', message: reason } : createErrorPart('no_llego')
