// Prepares an answer for rendering. First joins its parts to blocks, such as several steps in a row. Then joins the
// blocks to groups, such as a timeline.
import type { MessagePart, ToolPart } from '#conversations/messageTypes.ts'
import { repeatsAnyText } from './textSimilarity.ts'

export type RenderBlock =
  | { kind: 'steps'; steps: ToolPart[] }
  | { kind: 'options'; part: ToolPart }
  | { kind: 'plan' }
  | Exclude<MessagePart, { kind: 'tool' | 'notice' }>

/** A timeline (`proceso`) or a single block. `index` is the index of the group's first block. */
export type TurnGroup = { index: number } & (
  | { kind: 'proceso'; bloques: RenderBlock[] }
  | { kind: 'bloque'; block: RenderBlock }
)

const isAgentWork = ({ kind }: RenderBlock) => ['steps', 'running', 'reasoning', 'retry'].includes(kind)

export const stepsOf = (blocks: RenderBlock[]) => blocks.flatMap((block) => (block.kind === 'steps' ? block.steps : []))

/**
 * Appends a block, or adds its steps to the last block if both contain steps. Copies the list of steps, so that the
 * original block is not modified.
 */
function appendBlock(blocks: RenderBlock[], block: RenderBlock) {
  const last = blocks.at(-1)
  if (block.kind !== 'steps') blocks.push(block)
  else if (last?.kind === 'steps') last.steps.push(...block.steps)
  else blocks.push({ kind: 'steps', steps: [...block.steps] })
}

function createBlockForStep(part: ToolPart, earlier: RenderBlock[]): RenderBlock | undefined {
  switch (part.name) {
    case 'responder_rapido':
      return undefined
    case 'ofrecer_opciones':
      return { kind: 'options', part }
    case 'plan':
      return part.ok && !earlier.some(({ kind }) => kind === 'plan') ? { kind: 'plan' } : undefined
    default:
      return { kind: 'steps', steps: [part] }
  }
}

/** Converts the parts of an answer to blocks. Several steps in a row become one block. */
export function groupParts(parts: MessagePart[]): RenderBlock[] {
  const blocks: RenderBlock[] = []
  for (const part of parts) {
    if (part.kind === 'tool') {
      const block = createBlockForStep(part, blocks)
      if (block) appendBlock(blocks, block)
    } else if (part.kind === 'text' || part.kind === 'notice') {
      // Skip blank texts. Between steps, a blank text would split the timeline. At the end, it would be taken for the
      // final answer, and the real answer would be folded away.
      if (part.text.trim()) blocks.push({ kind: 'text', text: part.text })
    } else blocks.push(part)
  }
  return blocks
}

/**
 * Removes remarks between steps that repeat an earlier remark, and joins the steps around them. The last text is
 * removed only if it has the same words: in an interrupted answer, it says how far the agent came. Texts after the last
 * step always stay, because "Copiar" copies them.
 */
export function mergeStepBlocks(blocks: RenderBlock[]): RenderBlock[] {
  const lastStep = blocks.findLastIndex(({ kind }) => kind === 'steps' || kind === 'running')
  const lastText = blocks.findLastIndex(({ kind }) => kind === 'text')
  const remarks: string[] = []
  const merged: RenderBlock[] = []
  for (const [index, block] of blocks.entries()) {
    if (block.kind === 'text' && index < lastStep && block.text.trim()) {
      if (repeatsAnyText(block.text, remarks, index === lastText ? 1 : undefined)) continue
      remarks.push(block.text)
    }
    appendBlock(merged, block)
  }
  return merged
}

/**
 * Whether the text at `index` contains a table that no later text repeats. Such a table is a part of the final answer,
 * even if the agent has taken more steps after it.
 */
export function hasFinalTable(blocks: Array<RenderBlock | MessagePart>, index: number): boolean {
  const [text = '', ...later] = blocks.slice(index).map((block) => (block.kind === 'text' ? block.text : ''))
  const rows = text.split('\n').filter((line) => line.trimStart().startsWith('|'))
  return rows.some((row) => !later.some((laterText) => laterText.includes(row.trim())))
}

/**
 * Groups blocks into timelines. With `foldRemarks`, remarks between the steps become a part of the timeline if the
 * answer ends with a text. Remarks that introduce a question stay visible.
 */
export function groupProcessBlocks(blocks: RenderBlock[], foldRemarks: boolean): TurnGroup[] {
  const lastSteps = blocks.findLastIndex(({ kind }) => kind === 'steps')
  const folds = foldRemarks && blocks.findLastIndex(({ kind }) => kind === 'text') > lastSteps
  const groups: TurnGroup[] = []
  for (const [index, block] of blocks.entries()) {
    const isRemark = block.kind === 'text' && index < lastSteps && blocks[index + 1]?.kind !== 'options'
    const isFolded = folds && isRemark && !hasFinalTable(blocks, index)
    const last = groups.at(-1)
    if (!isAgentWork(block) && !isFolded) groups.push({ kind: 'bloque', index, block })
    else if (last?.kind === 'proceso') last.bloques.push(block)
    else groups.push({ kind: 'proceso', index, bloques: [block] })
  }
  return groups
}
