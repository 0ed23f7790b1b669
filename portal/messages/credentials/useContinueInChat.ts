import { useRef, useState } from 'react'
import { companyOfLastQuestion } from '#conversations/companies.ts'
import { type ReturnedMessage, returnToComposer } from '#conversations/composerBus.ts'
import { getConversation, removalSignal, waitUntilAnswered } from '#conversations/conversationStore.ts'
import { sendMessage } from '#conversations/sending.ts'
import type { ChatSendOptions } from '#core/chat/chatRequest.ts'

/**
 * Sends a message as soon as no answer is being written. Does nothing if the conversation is removed from the store
 * before that, as at a sign-out.
 */
async function sendWhenIdle(cid: string, text: string, options: ChatSendOptions) {
  const lifetime = removalSignal(cid)
  while (getConversation(cid).streaming) await waitUntilAnswered(cid)
  return lifetime.aborted ? undefined : sendMessage(cid, text, options)
}

/**
 * Tells the agent, once, that the data has been saved. This also works after the form has closed, which happens on
 * saving.
 */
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
    const outcome = await sendWhenIdle(cid, text, { sociedad })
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
    sendAfterSave: () => send((message) => returnToComposer(cid, message)),
  }
}

export type Continuation = ReturnType<typeof useContinueInChat>
