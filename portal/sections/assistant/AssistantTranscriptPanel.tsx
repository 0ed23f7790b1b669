import { useState } from 'react'
import { useReturnFocusToOpener } from '#base/lostFocus.ts'
import { useCloseOnEscape } from '#chat/panels/useCloseOnEscape.ts'
import { GoToEndPill, LoadingOlderMessagesPill, ReconnectingPill } from '#chat/screen/pills.tsx'
import { useLoadConversation } from '#chat/screen/useLoadConversation.ts'
import { useTranscriptScroll } from '#chat/screen/useTranscriptScroll.ts'
import type { ConversationState } from '#conversations/messageTypes.ts'
import { classNames } from '#core/ui/classNames.ts'
import { ScrollRail } from '#kit/lists/ScrollRail.tsx'
import { EmptyState, FailedState } from '#kit/loading/ScreenState.tsx'
import { assistantTexts } from '#locale/texts/assistant.ts'
import { useTexts } from '#locale/translate.ts'
import { MessageList } from '#messages/MessageList.tsx'
import type { AssistedScreen } from './screenMessages.ts'
import { TranscriptHeader } from './TranscriptHeader.tsx'
import type { TranscriptToggle } from './useTranscriptToggle.ts'

type Props = {
  cid: string
  conversation: ConversationState
  screen: AssistedScreen
  onChoose: (text: string) => Promise<void>
  transcript: TranscriptToggle
}

export function AssistantTranscriptPanel({ cid, conversation, screen, onChoose, transcript }: Props) {
  const t = useTexts(assistantTexts)
  const { failure, retry } = useLoadConversation(cid)
  const scroll = useTranscriptScroll(cid, conversation)
  const [expanded, setExpanded] = useState(false)
  const { messages, loaded, streaming } = conversation
  useCloseOnEscape(transcript.close)
  useReturnFocusToOpener(transcript.findComposer)

  function body() {
    if (failure) return <FailedState error={failure} onRetry={retry} />
    if (!loaded || !messages.length) return <EmptyState>{t(loaded ? 'assist.empty' : 'assist.loading')}</EmptyState>
    return <MessageList conversationId={cid} messages={messages} streaming={streaming} onChoose={onChoose} />
  }

  return (
    <section
      id={transcript.panelId}
      aria-label={t('assist.region')}
      className={classNames(
        'pointer-events-auto flex min-h-0 w-full animate-pop-in flex-col overflow-hidden rounded-card bg-surface shadow-float',
        expanded ? 'h-[min(78dvh,760px)] max-w-230' : 'h-[min(52dvh,480px)] max-w-190',
      )}
    >
      <TranscriptHeader
        cid={cid}
        screen={screen}
        streaming={streaming}
        expanded={expanded}
        onClose={transcript.close}
        onResize={() => setExpanded(!expanded)}
      />
      <div className="relative min-h-0 flex-1">
        <div
          {...scroll.scroller}
          className="absolute inset-0 isolate overflow-y-auto overflow-x-hidden overscroll-contain -outline-offset-2 keeps-own-position [scrollbar-width:none]"
        >
          <div ref={scroll.content} className="p-4 sm:px-6">
            {body()}
          </div>
        </div>
        {conversation.loadingOlder && <LoadingOlderMessagesPill />}
        <ScrollRail rail={scroll.rail} onJump={scroll.jump} className="inset-y-3" />
        <div className="pointer-events-none absolute inset-x-3 bottom-3 flex flex-col items-center gap-2 *:pointer-events-auto">
          {conversation.reconnecting && <ReconnectingPill />}
          {scroll.away && <GoToEndPill streaming={streaming} onClick={scroll.goToEnd} />}
        </div>
      </div>
    </section>
  )
}
