import type { ChatMessage, MessagePart } from '#conversations/messageTypes.ts'
import { hasFinalTable } from '#messages/timeline/renderBlocks.ts'

/** Tools that present the answer instead of working on it. The text before such a step is part of the answer. */
const PRESENTING_TOOLS = ['ofrecer_opciones', 'plan']

export function latestAnswer(messages: ChatMessage[]) {
  const last = messages.at(-1)
  return last?.role === 'assistant' ? last : undefined
}

function textsAfterLastStep(parts: MessagePart[], isStep: (part: MessagePart) => boolean): string[] {
  return parts.slice(parts.findLastIndex(isStep) + 1).flatMap((part) => (part.kind === 'text' ? part.text : []))
}

const isWorkStep = (part: MessagePart) =>
  part.kind === 'running' || (part.kind === 'tool' && !PRESENTING_TOOLS.includes(part.name))

/**
 * Returns the text that the agent has written after its last step of work. Once the answer has ended, also includes
 * tables that the agent wrote earlier.
 */
export function answerText(parts: MessagePart[], ended: boolean): string {
  const lastStep = parts.findLastIndex(isWorkStep)
  const isAnswer = (index: number) => index > lastStep || (ended && hasFinalTable(parts, index))
  return parts
    .flatMap((part, index) => (part.kind === 'text' && isAnswer(index) ? part.text : []))
    .join('\n\n')
    .trim()
}

/** Returns what the agent has written just before the running step. */
export const textBeforeRunningStep = (parts: MessagePart[]) =>
  textsAfterLastStep(parts, ({ kind }) => kind === 'tool')
    .at(-1)
    ?.trim() ?? ''
