import { asRecord } from '#base/values.ts'
import type { MessagePart } from '#conversations/messageTypes.ts'
import type { RenderBlock } from '../timeline/renderBlocks.ts'

/** Returns what the agent wrote after its last step: the text that can be copied and read aloud. */
export function finalAnswerText(parts: MessagePart[]): string {
  return parts
    .slice(parts.findLastIndex(({ kind }) => kind === 'tool' || kind === 'running') + 1)
    .map((part) => (part.kind === 'text' || part.kind === 'notice' ? part.text.trim() : ''))
    .filter(Boolean)
    .join('\n\n')
}

/** Whether the answer ends in a question with options, or in a plan that waits for approval. */
export function waitsForUser(parts: MessagePart[], blocks: RenderBlock[]): boolean {
  const [part, block] = [parts.at(-1), blocks.at(-1)]
  if (block?.kind === 'options' && block.part.ok) return true
  return part?.kind === 'tool' && part.name === 'plan' && part.ok && Boolean(asRecord(part.result).aprobar)
}
