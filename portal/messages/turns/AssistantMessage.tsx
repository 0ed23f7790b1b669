import { memo, use, useMemo, useState } from 'react'
import type { AssistantMessage as Answer } from '#conversations/messageTypes.ts'
import { streamingActivityText } from '#conversations/tools/describeTool.ts'
import { usePlatformName } from '#core/platforms/usePlatformName.ts'
import { useLanguage } from '#locale/language.ts'
import { messageTexts } from '#locale/texts/messages.ts'
import { useTexts } from '#locale/translate.ts'
import type { QuestionChoice } from '../questions/questionChoice.ts'
import { ProvenanceFooter } from '../sources/ProvenanceFooter.tsx'
import { SourcesFooter } from '../sources/SourcesFooter.tsx'
import { ToolResultBoundary } from '../ToolResultBoundary.tsx'
import { groupParts, mergeStepBlocks, type RenderBlock } from '../timeline/renderBlocks.ts'
import { ThinkingRow } from '../timeline/ThinkingRow.tsx'
import { AnswerBody } from './AnswerBody.tsx'
import { AnswerFooter } from './AnswerFooter.tsx'
import { waitsForUser } from './answerFacts.ts'
import { ResendOriginContext } from './ResendOriginContext.ts'
import { regenerateAnswer } from './regenerateAnswer.ts'
import { NeedsInputLine } from './TurnNotices.tsx'
import { useIsTurnReplaceable } from './useIsTurnReplaceable.ts'

type Props = {
  msg: Answer
  conversationId: string
  last: boolean
  busy: boolean
  /** The user's message after this answer. */
  answer?: string
  onChoose: QuestionChoice['onChoose']
  /** The ids of the connection requests that a later turn shows, joined by commas. */
  hideRequests: string
  fromEnd?: number
}

/**
 * Announces an answer's progress and end to screen readers. Stays mounted after the answer, since a new element that
 * already contains its text is not announced. Errors are announced by their own element.
 */
function ScreenReaderStatus({ msg, ended, blocks }: { msg: Answer; ended: boolean; blocks: RenderBlock[] }) {
  const t = useTexts(messageTexts)
  const activity = streamingActivityText(msg, usePlatformName(), useLanguage())
  const isText = blocks.at(-1)?.kind === 'text'
  const ending = waitsForUser(msg.parts, blocks) ? t('msg.needs_input') : isText && t('msg.ready')
  return (
    <p aria-live="polite" className="sr-only">
      {ended ? ending : activity}
    </p>
  )
}

function AnswerContent({ msg, conversationId, last, busy, answer, onChoose, hideRequests, fromEnd }: Props) {
  const blocks = useMemo(() => mergeStepBlocks(groupParts(msg.parts)), [msg.parts])
  const language = useLanguage()
  const active = last && !busy
  const choice = useMemo(() => ({ active, answer, onChoose }), [active, answer, onChoose])
  const getResendOrigin = use(ResendOriginContext)
  const regenerate = useIsTurnReplaceable(conversationId, last)
    ? () => void regenerateAnswer(conversationId, getResendOrigin())
    : undefined
  const nothingYet = blocks.every(({ kind }) => kind === 'plan')
  // The last words appear on screen after the server has sent them. Show the footer only after that, since the words
  // would push it down.
  const [writing, setWriting] = useState(false)
  const ended = !msg.streaming && !writing
  // Whether screen readers announce this answer. Stays false after the next message, even if the server rejects that
  // message and this answer is the last one again.
  const [wasAnnounced, setWasAnnounced] = useState(false)
  const isAnnounced = last && (msg.streaming || wasAnnounced)
  if (isAnnounced !== wasAnnounced) setWasAnnounced(isAnnounced)
  return (
    <>
      {isAnnounced && <ScreenReaderStatus msg={msg} ended={ended} blocks={blocks} />}
      <AnswerBody
        msg={msg}
        blocks={blocks}
        conversationId={conversationId}
        hideRequests={hideRequests}
        choice={choice}
        onRetry={busy ? undefined : regenerate}
        onWriting={setWriting}
      />
      {msg.streaming && nothingYet && <ThinkingRow />}
      {ended && (
        <>
          {active && waitsForUser(msg.parts, blocks) && <NeedsInputLine />}
          <ProvenanceFooter parts={msg.parts} l={language} />
          <SourcesFooter parts={msg.parts} l={language} />
          <AnswerFooter
            msg={msg}
            conversationId={conversationId}
            last={last}
            busy={busy}
            fromEnd={fromEnd}
            onRegenerate={regenerate}
          />
        </>
      )}
    </>
  )
}

export const AssistantMessage = memo(function AssistantMessage(props: Props) {
  return (
    <article className="group/turn relative flex min-w-0 flex-col gap-3.5 pb-1.5 max-md:not-last:pb-6 not-last:not-has-[>footer]:pb-7">
      <ToolResultBoundary>
        <AnswerContent {...props} />
      </ToolResultBoundary>
    </article>
  )
})
