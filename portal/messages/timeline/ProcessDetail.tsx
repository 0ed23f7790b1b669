/*
 * Renders the lines inside a timeline: the full list when it is unfolded, and a short preview
 * while it is folded. For the full list, the kind of a block decides what it becomes, from a plain
 * text to several step lines. Both lists draw finished steps with the same line component and take
 * the wording from the same hook, so a step reads alike in either place.
 */
import type { ReactNode } from 'react'
import type { ToolPart } from '#conversations/messageTypes.ts'
import { InfinityLoader } from '#kit/loading/InfinityLoader.tsx'
import { ArrowPathIcon, CheckIcon } from '#locale/brivokUiIcons.ts'
import { formatDuration } from '#locale/formatDates.ts'
import { useLanguage } from '#locale/language.ts'
import type { RenderBlock } from './renderBlocks.ts'
import { retryLineText } from './retryLineText.ts'
import { createStepLines, type StepLine, useStepSentences } from './stepLines.ts'

/**
 * `empty:hidden` takes away the border and the padding if no block gives a line, for example if
 * the only step failed without a known reason.
 */
const RAIL =
  'mt-1.5 ml-1.75 flex flex-col gap-1.5 border-l py-0.5 pl-4.25 text-compact text-muted leading-5 empty:hidden'

function DetailLine({ mark, children }: { mark: ReactNode; children: ReactNode }) {
  return (
    <li className="flex animate-fade-in gap-2 *:first:mt-0.75 *:first:size-3.5">
      {mark}
      <span className="wrap-anywhere">{children}</span>
    </li>
  )
}

function StepDetailLine({ label, ok, count, ms }: StepLine) {
  // The count appears from 2 on, and the time from 1000 ms on. `formatDuration` takes seconds, so
  // 1200 ms is passed as 1.2.
  return (
    <DetailLine mark={ok ? <CheckIcon className="text-ok" /> : <ArrowPathIcon className="text-warn" />}>
      {label}
      {count > 1 && <span className="figures ml-1 font-semibold"> ×{count}</span>}
      {ms >= 1000 && <span className="figures ml-1"> {formatDuration(ms / 1000)}</span>}
    </DetailLine>
  )
}

function BlockLines({ block }: { block: RenderBlock }) {
  const sentences = useStepSentences()
  const language = useLanguage()
  switch (block.kind) {
    case 'text':
      return <li className="wrap-anywhere max-w-[76ch] whitespace-pre-line pl-5.5">{block.text.trim()}</li>
    case 'running':
      return <DetailLine mark={<InfinityLoader className="text-accent" />}>{sentences.running(block)}</DetailLine>
    case 'retry':
      return <DetailLine mark={<ArrowPathIcon />}>{retryLineText(block, language)}</DetailLine>
    case 'steps':
      // One block can give several lines or none, since equal steps are joined and most failures
      // are dropped.
      return createStepLines(block.steps, sentences.done).map((line, index) => <StepDetailLine key={index} {...line} />)
    default:
      return null
  }
}

/** The lines of an unfolded timeline. The agent's reasoning has no line. Its time only counts towards the total. */
export function ProcessDetail({ blocks }: { blocks: RenderBlock[] }) {
  return (
    <ul className={RAIL}>
      {blocks.map((block, index) => (
        <BlockLines key={index} block={block} />
      ))}
    </ul>
  )
}

/** The last two completed steps, shown under a folded timeline while the agent is working. */
export function LatestSteps({ steps }: { steps: ToolPart[] }) {
  // Failures are filtered out before the cut, so they never take up one of the two places. The key
  // is the position in the whole list, so a step keeps its element when a newer one moves it up.
  const sentences = useStepSentences()
  return (
    <ul aria-hidden="true" className={RAIL}>
      {steps
        .filter(({ ok }) => ok)
        .slice(-2)
        .map((step) => (
          <StepDetailLine key={steps.indexOf(step)} label={sentences.done(step)} ok count={1} ms={step.ms ?? 0} />
        ))}
    </ul>
  )
}
