import type { ChatMessage, ToolPart } from './messageTypes.ts'

/** Returns the last matching step since the user's last message. Its `key` is unique to the step. */
export function findOpenStep(messages: ChatMessage[], matches: (step: ToolPart) => boolean) {
  for (const message of messages.toReversed()) {
    if (message.role === 'user') break
    const index = message.parts.findLastIndex((part) => part.kind === 'tool' && part.ok && matches(part))
    const part = message.parts[index]
    if (part?.kind === 'tool') return { key: `${message.id}:${index}`, part }
  }
}
