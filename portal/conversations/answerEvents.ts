import type { ChatStreamEvent } from '#core/chat/streamEvents.ts'
import { appendPart, createErrorPart, optionalMsField, toToolPart, wasStepStopped } from './messageParts.ts'
import type { AssistantMessage, MessagePart } from './messageTypes.ts'

/** The name of the step that the user sees as "Tidying up the conversation". */
const TIDYING_STEP = 'ordenar_conversacion'

const isRunningStep = (name: string) => (part: MessagePart) => part.kind === 'running' && part.name === name
const removeRunningStep = (parts: MessagePart[], name: string) => parts.filter((part) => !isRunningStep(name)(part))

function addEventToParts(parts: MessagePart[], event: ChatStreamEvent): MessagePart[] {
  switch (event.type) {
    case 'text':
      return appendPart(parts, { kind: 'text', text: event.text })
    case 'discard_text':
      return parts.slice(0, parts.findLastIndex(({ kind }) => kind !== 'text') + 1)
    case 'notice':
      return [...parts, event.retomando ? createErrorPart('retomando') : { kind: 'notice', text: event.text }]
    case 'status':
      if (!event.activo) return removeRunningStep(parts, TIDYING_STEP)
      return parts.some(isRunningStep(TIDYING_STEP))
        ? parts
        : [...parts, { kind: 'running', name: TIDYING_STEP, args: {} }]
    case 'tool_start':
      return [...parts, { kind: 'running', name: event.name, args: event.args }]
    case 'reasoning':
      return [...parts, { kind: 'reasoning', text: event.text, ...optionalMsField(event.ms) }]
    case 'retry': {
      const { attempt, max, waitMs, motivo } = event
      return [...parts, { kind: 'retry', attempt, max, waitMs, motivo }]
    }
    case 'tool': {
      if (wasStepStopped(event)) return removeRunningStep(parts, event.name)
      const index = parts.findIndex(isRunningStep(event.name))
      return index < 0 ? [...parts, toToolPart(event)] : parts.with(index, toToolPart(event))
    }
    case 'error':
      return [...parts, { kind: 'error', message: event.message }]
    case 'unreadable':
      return parts.at(-1)?.kind === 'unreadable' ? parts : [...parts, { kind: 'unreadable' }]
    case 'title':
    case 'done':
    case 'usage':
    case 'user_message':
    case 'studio':
    case 'ignored':
      return parts
  }
}

/** Returns the answer with the event applied. */
export function applyEvent(answer: AssistantMessage, event: ChatStreamEvent): AssistantMessage {
  if (event.type === 'done') return { ...answer, ...optionalMsField(event.ms) }
  if (event.type !== 'usage') return { ...answer, parts: addEventToParts(answer.parts, event) }
  const { type: _type, ...usage } = event
  return { ...answer, usage: [...(answer.usage ?? []), usage] }
}
