import { useMemo } from 'react'
import { StopButton } from '#chat/composer/StopButton.tsx'
import { returnFocusToComposer } from '#conversations/composerBus.ts'
import { isUserMessage } from '#conversations/messageParts.ts'
import type { ConversationState, MessagePart } from '#conversations/messageTypes.ts'
import { createQueueActions } from '#conversations/sendQueue.ts'
import { stopReply } from '#conversations/stopping.ts'
import { ActionButton, IconButton } from '#core/ui/Button.tsx'
import { classNames } from '#core/ui/classNames.ts'
import { ScrollRail } from '#kit/lists/ScrollRail.tsx'
import { useScrollRail } from '#kit/lists/useScrollRail.ts'
import { InfinityLoader } from '#kit/loading/InfinityLoader.tsx'
import { CloseIcon } from '#locale/brivokUiIcons.ts'
import { assistantTexts } from '#locale/texts/assistant.ts'
import { chatTexts } from '#locale/texts/chat.ts'
import { composerTexts } from '#locale/texts/composer.ts'
import { newsTexts } from '#locale/texts/news.ts'
import { useTexts } from '#locale/translate.ts'
import { AppliedChanges } from '#messages/cards/AppliedChanges.tsx'
import { CardView } from '#messages/cards/CardView.tsx'
import { gatherAppliedChanges } from '#messages/cards/gatherAppliedChanges.ts'
import { parseCard } from '#messages/cards/parseCard.ts'
import { MarkdownLazy } from '#messages/markdown/MarkdownLazy.tsx'
import { latestReconciliationCard, successfulSteps } from '#messages/results/toolResult.ts'
import { useStepSentences } from '#messages/timeline/stepLines.ts'
import { QuestionCompanyName } from '#messages/turns/QuestionCompanyName.tsx'
import { regenerateAnswer } from '#messages/turns/regenerateAnswer.ts'
import { NoticeWithAction, StoppedLine } from '#messages/turns/TurnNotices.tsx'
import { AnswerApprovals, findRequestedApprovals } from './AnswerApprovals.tsx'
import { hasTranscriptOnlyContent } from './hasTranscriptOnlyContent.ts'
import { answerText, latestAnswer, textBeforeRunningStep } from './latestAnswer.ts'
import { type AssistedScreen, queueIdOf, sendOptionsFor } from './screenMessages.ts'

type Props = {
  cid: string
  conversation: ConversationState
  screen: AssistedScreen
  /** The answer that the user has closed: the value that was last passed to `onClosed`. */
  closedAnswerState: string | undefined
  onClosed: (answerState: string) => void
  /** Opens the transcript, which shows the whole answer. */
  onShowTranscript: () => void
}

function useAnswerStatusText(parts: MessagePart[], streaming: boolean): string {
  const t = useTexts(assistantTexts, chatTexts)
  const sentence = useStepSentences()
  const last = parts.at(-1)
  if (last?.kind === 'running') return textBeforeRunningStep(parts) || sentence.running(last)
  if (last?.kind === 'tool') return sentence.done(last)
  return t(streaming ? 'chat.pensando' : 'assist.no_text')
}

function WorkingLine({ text, onStop }: { text: string; onStop: () => void }) {
  const t = useTexts(composerTexts)
  return (
    <div className="flex items-center gap-3">
      <InfinityLoader className="size-5 text-accent" />
      <p role="status" className="wrap-anywhere line-clamp-2 min-w-0 flex-1 animate-pulse text-muted">
        {text}
      </p>
      <StopButton compact label={t('composer.stop')} onClick={onStop} />
    </div>
  )
}

/** Shows only the latest answer, in a panel so small that the data behind it stays visible. */
export function AssistantWorkPanel({
  cid,
  conversation,
  screen,
  closedAnswerState,
  onClosed,
  onShowTranscript,
}: Props) {
  const t = useTexts(assistantTexts, chatTexts, newsTexts)
  const { streaming, reconnecting } = conversation
  const answer = latestAnswer(conversation.messages)
  const parts = answer?.parts ?? []
  const text = answerText(parts, !streaming)
  const status = useAnswerStatusText(parts, streaming)
  const cardData = latestReconciliationCard(parts)
  const card = useMemo(() => parseCard(cardData), [cardData])
  const approvals = findRequestedApprovals(parts)
  const changes = gatherAppliedChanges(parts)
  const hasCard = Boolean(card) || approvals.length > 0 || changes.length > 0
  const error = parts.findLast((part) => part.kind === 'error')
  const { ref, rail, update, jump } = useScrollRail<HTMLElement>([
    streaming,
    card,
    approvals.length,
    changes.length,
    Math.ceil(text.length / 200),
  ])

  // This value changes when the answer ends and when a new answer begins. A panel that the user has closed then opens
  // again.
  const answerState = `${answer?.id} ${streaming}`

  function stop() {
    createQueueActions(queueIdOf(screen.storageKey, cid)).pause()
    void stopReply(cid)
    returnFocusToComposer(cid)
  }

  function footer() {
    if (streaming) return <WorkingLine text={reconnecting ? t('screen.reconnecting') : status} onStop={stop} />
    if (error)
      return <NoticeWithAction notice={error} action={() => void regenerateAnswer(cid, sendOptionsFor(screen))} />
    if (parts.at(-1)?.kind === 'stopped') return <StoppedLine />
    if (hasTranscriptOnlyContent(parts, screen.storageKey)) {
      return (
        <ActionButton variant="ghost" onClick={onShowTranscript} className="-ml-3 justify-self-start text-accent">
          {t('assist.whole')}
        </ActionButton>
      )
    }
    const offersOptions = successfulSteps(parts).some(({ name }) => name === 'ofrecer_opciones')
    return answer && !text && !hasCard && !offersOptions && <p className="text-muted">{status}</p>
  }

  const hasBody = Boolean(text) || hasCard
  const footerContent = footer()
  if (closedAnswerState === answerState || !(hasBody || footerContent)) return null

  return (
    <section
      aria-label={t('assist.reply')}
      className={classNames(
        'pointer-events-auto relative flex min-h-0 w-full animate-pop-in flex-col overflow-hidden rounded-card bg-surface shadow-float',
        card ? 'max-w-185' : 'max-w-155',
      )}
    >
      {hasBody && (
        <div className="relative flex min-h-0 flex-col">
          <article
            ref={ref}
            onScroll={update}
            tabIndex={rail.overflow ? 0 : undefined}
            className={classNames(
              'grid grid-cols-1 gap-3.5 overflow-y-auto overscroll-contain py-4 pr-11 pl-5 -outline-offset-2 max-sm:pl-4',
              hasCard ? 'max-h-[min(64dvh,580px)]' : 'max-h-[min(42dvh,420px)]',
            )}
          >
            <QuestionCompanyName id={conversation.messages.findLast(isUserMessage)?.sociedad} />
            {/* Show the approvals first. Below a long text, they would be out of view. */}
            <AnswerApprovals approvals={approvals} cid={cid} />
            {/* The text may not mention a change, such as a supplier's new bank account. Leave room for the text. */}
            {changes.length > 0 && <AppliedChanges items={changes} visibleCount={1} />}
            {text && <MarkdownLazy text={text} writing={streaming} />}
            {card && <CardView card={card} l={t.language} cid={cid} />}
          </article>
          <ScrollRail rail={rail} onJump={jump} className="top-11 bottom-3" />
        </div>
      )}
      {footerContent && (
        <div
          className={classNames(
            'grid min-h-12 shrink-0 grid-cols-1 items-center py-2 pl-5 max-sm:pl-4',
            hasBody ? 'border-t pr-3' : 'pr-12',
          )}
        >
          {footerContent}
        </div>
      )}
      <IconButton
        label={t('news.cerrar')}
        title={t('news.cerrar')}
        onClick={() => onClosed(answerState)}
        className="absolute top-2 right-2 rounded-full [&_svg]:size-4"
      >
        <CloseIcon />
      </IconButton>
    </section>
  )
}
