/*
 * Turns the parts and blocks of an answer into one flat array of keyed elements.
 * `groupProcessBlocks` gathers the work steps into timeline groups and leaves the other blocks on
 * their own. A timeline group yields its row and the results of its steps, and the last one also
 * yields the applied changes. Every other block is drawn by its kind. Which timelines are open is
 * the only state kept here, and it has to survive the regrouping at the end of streaming.
 */
import { type ReactNode, useMemo, useState } from 'react'
import type { AssistantMessage, ToolPart } from '#conversations/messageTypes.ts'
import { AppliedChanges } from '../cards/AppliedChanges.tsx'
import { gatherAppliedChanges } from '../cards/gatherAppliedChanges.ts'
import type { QuestionChoice } from '../questions/questionChoice.ts'
import { hiddenPartsMap } from '../results/hiddenParts.ts'
import { ToolResultView } from '../results/ToolResultView.tsx'
import { latestReconciliationCard } from '../results/toolResult.ts'
import { ToolResultBoundary } from '../ToolResultBoundary.tsx'
import { ProcessRow } from '../timeline/ProcessRow.tsx'
import { groupProcessBlocks, type RenderBlock, stepsOf, type TurnGroup } from '../timeline/renderBlocks.ts'
import { CatchUpText } from './CatchUpText.tsx'
import { ShortAnswerView } from './ShortAnswerView.tsx'
import { CompactionDivider, NoticeWithAction, StoppedLine, UnreadableLine } from './TurnNotices.tsx'

type Props = {
  msg: AssistantMessage
  blocks: RenderBlock[]
  conversationId: string
  hideRequests: string
  choice: QuestionChoice
  /** Undefined if the answer cannot be requested again. */
  onRetry?: () => void
  onWriting: (writing: boolean) => void
}

/**
 * Key in `opened` for whichever timeline is currently last. If the user opens it and a newer
 * timeline follows, the newer one is open and the earlier one falls back to its own `p` key.
 */
const LAST_TIMELINE = 'ultimo'

/**
 * The timelines, results and texts of an answer, as one flat list. When the answer has ended and its timelines are
 * joined, cards and texts keep their keys, so they stay mounted.
 */
export function AnswerBody({ msg, blocks, conversationId, hideRequests, choice, onRetry, onWriting }: Props) {
  const { parts, streaming } = msg
  const hidden = useMemo(() => hiddenPartsMap(parts, hideRequests), [parts, hideRequests])
  const ultimaConciliacion = useMemo(() => latestReconciliationCard(parts), [parts])
  const changes = useMemo(() => gatherAppliedChanges(parts), [parts])
  // Holds only what the user has toggled. A missing key means that the default in `renderTimeline`
  // applies.
  const [opened, setOpened] = useState<Record<string, boolean>>({})
  const groups = groupProcessBlocks(blocks, !streaming)
  const lastWork = groups.findLast(({ kind }) => kind === 'proceso')
  // Numbers the results across the whole answer, not within a group, so that joining the timelines
  // does not change a result's key.
  const steps = parts.filter(({ kind }) => kind === 'tool' || kind === 'running')

  // The key must be on the boundary, because that is the element React compares in the list.
  const renderSafely = (key: string, content: ReactNode) => <ToolResultBoundary key={key}>{content}</ToolResultBoundary>

  const renderResult = (part: ToolPart) =>
    renderSafely(
      `result ${steps.indexOf(part)}`,
      <ToolResultView
        part={part}
        choice={choice}
        hide={hidden.has(part)}
        cid={conversationId}
        ultimaConciliacion={ultimaConciliacion}
      />,
    )

  function renderTimeline(group: TurnGroup & { kind: 'proceso' }) {
    const key = group === lastWork ? LAST_TIMELINE : `p${group.index}`
    // After streaming, the last timeline opens by itself if any timeline was left open. With `{
    // p0: true }`, the joined timeline has no entry of its own and so starts open. With `{ p0:
    // true, ultimo: false }` it stays closed, since `??` keeps an explicit `false`.
    const open = opened[key] ?? (!streaming && group === lastWork && Object.values(opened).includes(true))
    // A timeline stops being live as soon as another group, such as a text, follows it.
    const live = streaming && group === groups.at(-1)
    const toggle = () => setOpened({ ...opened, [key]: !open })
    return [
      renderSafely(
        `work ${group.index}`,
        <ProcessRow bloques={group.bloques} vivo={live} open={open} onToggle={toggle} />,
      ),
      ...stepsOf(group.bloques).map(renderResult),
      group === lastWork && changes.length > 0 && renderSafely('changes', <AppliedChanges items={changes} />),
    ]
  }

  function renderBlock(block: RenderBlock) {
    // Counts within the same kind and in the ungrouped `blocks`: text, error, text gives `text 0`,
    // `error 0`, `text 1`.
    const key = `${block.kind} ${blocks.filter(({ kind }) => kind === block.kind).indexOf(block)}`
    switch (block.kind) {
      case 'text':
        // The two `live` values differ on purpose. No text may fold until the whole answer has
        // ended, but only the last block can still grow.
        return renderSafely(
          key,
          <ShortAnswerView text={block.text} live={streaming}>
            <CatchUpText text={block.text} live={streaming && block === blocks.at(-1)} onWriting={onWriting} />
          </ShortAnswerView>,
        )
      case 'options':
        return renderResult(block.part)
      case 'error':
        return renderSafely(key, <NoticeWithAction notice={block} action={onRetry} />)
      case 'compaction':
        return <CompactionDivider key={key} at={block.at} />
      case 'stopped':
        return <StoppedLine key={key} />
      case 'unreadable':
        return <UnreadableLine key={key} />
      default:
        return null
    }
  }

  const renderTurnGroup = (group: TurnGroup) =>
    group.kind === 'proceso' ? renderTimeline(group) : renderBlock(group.block)

  // Timelines return arrays and blocks return single nodes. Flattening makes them all siblings; in
  // nested arrays, keys would count per group and regrouping would remount the results.
  return groups.flatMap(renderTurnGroup)
}
