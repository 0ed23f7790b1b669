import type { ChatStreamEvent } from '#core/chat/streamEvents.ts'
import { appendPart, duration, reasonPart, toolPart, wasStopped } from './messageParts.ts'
import type { AssistantMessage, MessagePart } from './messageTypes.ts'

/** The server's own step in which it condenses the conversation so far. */
const COMPACTING = 'ordenar_conversacion'

const running = (name: string) => (part: MessagePart) => part.kind === 'running' && part.name === name
const withoutRunning = (parts: MessagePart[], name: string) => parts.filter((part) => !running(name)(part))

function partsAfter(parts: MessagePart[], event: ChatStreamEvent): MessagePart[] {
  switch (event.type) {
    case 'text':
      return appendPart(parts, { kind: 'text', text: event.text })
    case 'discard_text':
      return parts.slice(0, parts.findLastIndex(({ kind }) => kind !== 'text') + 1)
    case 'notice':
      return [...parts, event.retomando ? reasonPart('retomando') : { kind: 'notice', text: event.text }]
    case 'status':
      if (!event.activo) return withoutRunning(parts, COMPACTING)
      return parts.some(running(COMPACTING)) ? parts : [...parts, { kind: 'running', name: COMPACTING, args: {} }]
    case 'tool_start':
      return [...parts, { kind: 'running', name: event.name, args: event.args }]
    case 'reasoning':
      return [...parts, { kind: 'reasoning', text: event.text, ...duration(event.ms) }]
    case 'retry': {
      const { attempt, max, waitMs, motivo } = event
      return [...parts, { kind: 'retry', attempt, max, waitMs, motivo }]
    }
    case 'tool': {
      if (wasStopped(event)) return withoutRunning(parts, event.name)
      const index = parts.findIndex(running(event.name))
      return index < 0 ? [...parts, toolPart(event)] : parts.with(index, toolPart(event))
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

/** Returns the answer after one more event. */
export function applyEvent(answer: AssistantMessage, event: ChatStreamEvent): AssistantMessage {
  if (event.type === 'done') return { ...answer, ...duration(event.ms) }
  if (event.type !== 'usage') return { ...answer, parts: partsAfter(answer.parts, event) }
  const { type: _type, ...usage } = event
  return { ...answer, usage: [...(answer.usage ?? []), usage] }
}
