import type { ChatMessage, ToolPart } from './messageTypes.ts'

/** Returns the last matching step after the user's last message. `key` identifies the step. */
export function findUnansweredStep(messages: ChatMessage[], matches: (step: ToolPart) => boolean) {
  for (const message of messages.toReversed()) {
    if (message.role === 'user') break
    const index = message.parts.findLastIndex((part) => part.kind === 'tool' && part.ok && matches(part))
    const part = message.parts[index]
    if (part?.kind === 'tool') return { key: `${message.id}:${index}`, part }
  }
}
