import { newAnswer, nextMessageId } from '#conversations/messageParts.ts'
import type { AssistantMessage, MessagePart, ToolPart, UserMessage } from '#conversations/messageTypes.ts'

const AT = Date.parse('2026-06-16T13:05:00Z')

export const textPart = (words: string): MessagePart => ({ kind: 'text', text: words })

export function toolStep(name: string, result: unknown = {}, fields: Partial<ToolPart> = {}): ToolPart {
  return { kind: 'tool', name, args: {}, ok: true, result, ...fields }
}

/** Creates a step with a description by the agent. */
export const describedStep = (sentence: string, ms?: number) =>
  toolStep('consola', {}, { args: { que_hago: sentence }, ms })

export function userMessage(words: string, fields: Partial<UserMessage> = {}): UserMessage {
  const id = nextMessageId()
  return { id, dbId: id, role: 'user', at: AT, text: words, ...fields }
}

export const finishedAnswer = (...parts: MessagePart[]): AssistantMessage => newAnswer({ parts, at: AT, ms: 9400 })
export const streamingAnswer = (...parts: MessagePart[]): AssistantMessage => newAnswer({ parts, streaming: true })
