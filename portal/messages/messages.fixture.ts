import { newAnswer, nextMessageId } from '#conversations/messageParts.ts'
import type { AssistantMessage, MessagePart, ToolPart, UserMessage } from '#conversations/messageTypes.ts'

const AT = Date.parse('2026-06-16T13:05:00Z')

export const text = (words: string): MessagePart => ({ kind: 'text', text: words })

export function step(name: string, result: unknown = {}, fields: Partial<ToolPart> = {}): ToolPart {
  return { kind: 'tool', name, args: {}, ok: true, result, ...fields }
}

/** Creates a step with a description by the agent. */
export const stepWithDescription = (sentence: string, ms?: number) =>
  step('consola', {}, { args: { que_hago: sentence }, ms })

export function asked(words: string, fields: Partial<UserMessage> = {}): UserMessage {
  const id = nextMessageId()
  return { id, dbId: id, role: 'user', at: AT, text: words, ...fields }
}

export const answered = (...parts: MessagePart[]): AssistantMessage => newAnswer({ parts, at: AT, ms: 9400 })
export const answering = (...parts: MessagePart[]): AssistantMessage => newAnswer({ parts, streaming: true })
