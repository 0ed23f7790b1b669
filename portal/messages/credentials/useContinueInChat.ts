import { useRef, useState } from 'react'
import { companyOfLastQuestion } from '#conversations/companies.ts'
import { type ReturnedMessage, returnMessageToComposer } from '#conversations/composerBus.ts'
import { conversationRemovalSignal, getConversation, waitUntilAnswered } from '#conversations/conversationStore.ts'
import { sendMessage } from '#conversations/sending.ts'
import type { ChatSendOptions } from '#core/chat/chatRequest.ts'

/**
 * Waits until the agent has finished its answer, then sends a message. Sends nothing if the conversation was removed
 * from the store while waiting, for example by signing out.
 */
async function sendMessageWhenIdle(cid: string, text: string, options: ChatSendOptions) {
  const lifetime = conversationRemovalSignal(cid)
  while (getConversation(cid).streaming) await waitUntilAnswered(cid)
  return lifetime.aborted ? undefined : sendMessage(cid, text, options)
}

/** Sends the agent a message that the data has been saved, but only once. This also works after the form has closed. */
export function useContinueInChat(cid: string | undefined, text: string) {
  const [sent, setSent] = useState(false)
  const [error, setError] = useState<string>()
  const isSentOrSending = useRef(false)

  async function send(onRejected: (message: ReturnedMessage) => void) {
    if (!cid || isSentOrSending.current) return
    isSentOrSending.current = true
    setSent(true)
    setError(undefined)
    const sociedad = companyOfLastQuestion(cid)
    const outcome = await sendMessageWhenIdle(cid, text, { sociedad })
    isSentOrSending.current = outcome?.status === 'accepted'
    setSent(isSentOrSending.current)
    if (outcome?.status === 'rejected') onRejected({ text, sociedad, reason: outcome.reason })
  }

  return {
    offered: Boolean(cid),
    /** Whether the message is being sent, or has been accepted. */
    sent,
    error,
    sendFromButton: () => send(({ reason }) => setError(reason)),
    sendAfterSave: () => send((message) => returnMessageToComposer(cid, message)),
  }
}

export type Continuation = ReturnType<typeof useContinueInChat>
