/*
 * Lays out an open conversation: a scrolling transcript with a dock below it for notices, requests
 * from the agent and the composer. The conversation state comes in as a prop, and what the user
 * does goes out through functions bound to the conversation id. One scroll hook ties the areas
 * together by supplying their refs and the state of the button that leads to the end.
 */
import { useCallback } from 'react'
import { suggestComposerText } from '#conversations/composerBus.ts'
import { isUserMessage } from '#conversations/messageParts.ts'
import type { ConversationState } from '#conversations/messageTypes.ts'
import { stopReply } from '#conversations/stopping.ts'
import { useWidgetQuestions } from '#conversations/widgetQuestions.ts'
import { ScrollRail } from '#kit/lists/ScrollRail.tsx'
import { ErrorBoundary } from '#kit/loading/ErrorBoundary.tsx'
import { chatScreenTexts } from '#locale/texts/chatScreen.ts'
import { useTexts } from '#locale/translate.ts'
import { TurnMap } from '#messages/turn-map/TurnMap.tsx'
import { Composer, type ComposerProps } from '../composer/Composer.tsx'
import { AgentWorkingBox } from './AgentWorkingBox.tsx'
import { PendingAgentRequests } from './PendingAgentRequests.tsx'
import { GoToEndPill, LoadingOlderMessagesPill, ReconnectingPill, StopFailedPill } from './pills.tsx'
import { sendFromChat } from './sendFromChat.ts'
import { TaskPill } from './TaskPill.tsx'
import { Transcript } from './Transcript.tsx'
import { TRANSCRIPT_COLUMN } from './TranscriptSkeleton.tsx'
import { useSendChoice } from './useSendChoice.ts'
import { useTranscriptScroll } from './useTranscriptScroll.ts'
import './conversation.css'

type Props = { id: string; conversation: ConversationState; runsElsewhere: boolean }

export function ConversationView({ id, conversation, runsElsewhere }: Props) {
  const t = useTexts(chatScreenTexts)
  // The hook's refs belong to four nested elements: viewport, scroller, content and dock. When
  // changing the markup below, keep each one on the element that plays that role.
  const scroll = useTranscriptScroll(id, conversation)
  const { messages, loaded, streaming } = conversation

  // Keep these callbacks stable. Otherwise the turns and the composer would re-render with each piece of text.
  const stop = useCallback(() => void stopReply(id), [id])
  // `origin` is spread last, so a field in it named `files` or `sociedad` would replace the one
  // given separately.
  const send = useCallback<ComposerProps['onSend']>(
    (text, files, sociedad, origin) => sendFromChat(id, text, { files, sociedad, ...origin }),
    [id],
  )
  // The inner callback keeps the function passed to the hook the same until the id changes. The
  // result serves both the transcript and the pending requests, so a choice made in either place
  // takes the same path.
  const choose = useSendChoice(
    id,
    useCallback((text) => sendFromChat(id, text), [id]),
  )

  // A widget's question goes to the composer as a suggestion. It does not pass through
  // `sendFromChat` here, unlike a choice.
  useWidgetQuestions(({ prompt }) => suggestComposerText(id, prompt))

  // The turn map needs at least two user messages; with none or one, the plain scroll rail takes
  // its place. The map's own boundary falls back to nothing, so an error in it does not take down
  // the transcript. While the answer runs elsewhere, the working box replaces the task pill. The
  // composer stays blocked until the messages are loaded.
  return (
    <div ref={scroll.viewport} className="chat-viewport relative min-w-0 flex-1">
      <section {...scroll.scroller} aria-label={t('screen.transcript')} className="chat-transcript keeps-own-position">
        <div ref={scroll.content} className={TRANSCRIPT_COLUMN}>
          <Transcript id={id} conversation={conversation} onChoose={choose} />
        </div>
      </section>
      {conversation.loadingOlder && <LoadingOlderMessagesPill />}
      {messages.filter(isUserMessage).length > 1 ? (
        <ErrorBoundary fallback={() => null}>
          <TurnMap box={scroll.scroller.ref} messages={messages} />
        </ErrorBoundary>
      ) : (
        <ScrollRail rail={scroll.rail} onJump={scroll.jump} className="inset-y-4 z-2" />
      )}

      <div ref={scroll.dock} className="chat-dock px-3 pb-3 md:px-9 md:pb-4">
        {scroll.away && (
          <div className="absolute inset-x-3 bottom-full mb-3 flex justify-center *:pointer-events-auto">
            <GoToEndPill streaming={streaming} onClick={scroll.goToEnd} />
          </div>
        )}
        <div className="mx-auto flex max-w-218 flex-col gap-2 *:pointer-events-auto">
          {/* The pill stays until the user reacts. It has a row of its own, because a floating pill would cover the end
              of the answer. */}
          {!runsElsewhere && <TaskPill conversationId={id} />}
          {conversation.reconnecting && <ReconnectingPill />}
          {conversation.stopFailed && <StopFailedPill conversationId={id} />}
          <PendingAgentRequests messages={messages} streaming={streaming} onChoose={choose} />
          {runsElsewhere && <AgentWorkingBox />}
          <Composer
            takesFocus
            draftId={id}
            blocked={!loaded}
            streaming={streaming}
            stopping={conversation.stopping}
            onSend={send}
            onStop={stop}
          />
        </div>
      </div>
    </div>
  )
}
