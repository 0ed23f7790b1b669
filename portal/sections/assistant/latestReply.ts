import type { ChatMessage, MessagePart } from '#conversations/messageTypes.ts'

/** These steps present an answer rather than work towards one: the text before them belongs to it. */
const PRESENTING_TOOLS = ['ofrecer_opciones', 'plan']

export function latestReply(messages: ChatMessage[]) {
  const last = messages.at(-1)
  return last?.role === 'assistant' ? last : undefined
}

function textsAfter(parts: MessagePart[], isStep: (part: MessagePart) => boolean): string[] {
  return parts.slice(parts.findLastIndex(isStep) + 1).flatMap((part) => (part.kind === 'text' ? part.text : []))
}

const isWork = (part: MessagePart) =>
  part.kind === 'running' || (part.kind === 'tool' && !PRESENTING_TOOLS.includes(part.name))

/** What the agent said once its work was done. */
export const replyText = (parts: MessagePart[]) => textsAfter(parts, isWork).join('\n\n').trim()

/** What the agent said it would do, just before the step that is running. */
export const leadIn = (parts: MessagePart[]) =>
  textsAfter(parts, ({ kind }) => kind === 'tool')
    .at(-1)
    ?.trim() ?? ''
