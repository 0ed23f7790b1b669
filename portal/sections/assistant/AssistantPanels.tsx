import { useCallback, useState } from 'react'
import { PendingAgentRequests } from '#chat/screen/PendingAgentRequests.tsx'
import { StopFailedPill } from '#chat/screen/pills.tsx'
import { useSendChoice } from '#chat/screen/useSendChoice.ts'
import { useConversation } from '#conversations/conversationStore.ts'
import { sendMessage } from '#conversations/sending.ts'
import { ResendOriginContext } from '#messages/turns/ResendOriginContext.ts'
import { AssistantTranscriptPanel } from './AssistantTranscriptPanel.tsx'
import { AssistantWorkPanel } from './AssistantWorkPanel.tsx'
import { type AssistedScreen, draftIdOf, sendOptionsFor } from './screenMessages.ts'
import type { TranscriptToggle } from './useTranscriptToggle.ts'

type Props = {
  cid: string
  working: boolean
  screen: AssistedScreen
  transcript: TranscriptToggle
  onAnswerClosed: () => void
}

/**
 * What is above the composer: the transcript or the latest answer, and requests of the agent that wait for the user.
 */
export function AssistantPanels({ cid, working, screen, transcript, onAnswerClosed }: Props) {
  const conversation = useConversation(cid)
  // Keep this state here, because `AssistantWorkPanel` unmounts while the transcript is open.
  const [closedAnswerState, setClosedAnswerState] = useState<string>()
  const getResendOrigin = useCallback(() => sendOptionsFor(screen), [screen])
  const choose = useSendChoice(
    cid,
    useCallback((text) => sendMessage(cid, text, sendOptionsFor(screen)), [cid, screen]),
    draftIdOf(screen.storageKey),
  )
  const panelProps = { cid, conversation, screen }

  return (
    <ResendOriginContext value={getResendOrigin}>
      {transcript.open && <AssistantTranscriptPanel {...panelProps} transcript={transcript} onChoose={choose} />}
      {working && !transcript.open && (
        <AssistantWorkPanel
          {...panelProps}
          closedAnswerState={closedAnswerState}
          onShowTranscript={transcript.toggle}
          onClosed={(answerState) => {
            setClosedAnswerState(answerState)
            onAnswerClosed()
          }}
        />
      )}
      <div className="flex w-full max-w-155 shrink-0 flex-col gap-2 *:pointer-events-auto empty:hidden">
        {conversation.stopFailed && <StopFailedPill conversationId={cid} />}
        <PendingAgentRequests messages={conversation.messages} streaming={conversation.streaming} onChoose={choose} />
      </div>
    </ResendOriginContext>
  )
}
