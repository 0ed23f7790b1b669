import { memo, use, useMemo, useState } from 'react'
import type { AssistantMessage as Answer } from '#conversations/messageTypes.ts'
import { regenerateLast } from '#conversations/sending.ts'
import { streamingActivityText } from '#conversations/tools/describeTool.ts'
import { usePlatformName } from '#core/platforms/usePlatformName.ts'
import { useLanguage } from '#locale/language.ts'
import { PartBoundary } from '../PartBoundary.tsx'
import type { QuestionChoice } from '../questions/questionChoice.ts'
import { ProvenanceFooter } from '../sources/ProvenanceFooter.tsx'
import { SourcesFooter } from '../sources/SourcesFooter.tsx'
import { groupParts, mergeStepBlocks } from '../timeline/renderBlocks.ts'
import { ThinkingRow } from '../timeline/ThinkingRow.tsx'
import { AnswerBody } from './AnswerBody.tsx'
import { AnswerFooter } from './AnswerFooter.tsx'
import { waitsForUser } from './answerFacts.ts'
import { SenderContext } from './SenderContext.ts'
import { NeedsInputLine } from './TurnNotices.tsx'

type Props = {
  msg: Answer
  conversationId: string
  last: boolean
  busy: boolean
  /** The user's message that follows. */
  answer?: string
  onChoose: QuestionChoice['onChoose']
  /** Ids of the connection requests that a later turn shows, joined by commas. */
  hideRequests: string
  fromEnd?: number
}

function SpokenActivity({ msg }: { msg: Answer }) {
  return (
    <p aria-live="polite" className="sr-only">
      {streamingActivityText(msg, usePlatformName(), useLanguage())}
    </p>
  )
}

function Turn({ msg, conversationId, last, busy, answer, onChoose, hideRequests, fromEnd }: Props) {
  const blocks = useMemo(() => mergeStepBlocks(groupParts(msg.parts)), [msg.parts])
  const language = useLanguage()
  const active = last && !busy
  const choice = useMemo(() => ({ active, answer, onChoose }), [active, answer, onChoose])
  const sender = use(SenderContext)
  const regenerate = () => void regenerateLast(conversationId, sender())
  const nothingYet = blocks.every(({ kind }) => kind === 'plan')
  // The last words are still being written when the answer ends, and would push before them what belongs under them.
  const [writing, setWriting] = useState(false)
  return (
    <>
      {msg.streaming && <SpokenActivity msg={msg} />}
      <AnswerBody
        msg={msg}
        blocks={blocks}
        conversationId={conversationId}
        hideRequests={hideRequests}
        choice={choice}
        onRetry={active ? regenerate : undefined}
        onWriting={setWriting}
      />
      {msg.streaming && nothingYet && <ThinkingRow />}
      {!msg.streaming && !writing && (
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
      <PartBoundary>
        <Turn {...props} />
      </PartBoundary>
    </article>
  )
})
