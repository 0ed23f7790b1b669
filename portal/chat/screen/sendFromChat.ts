import { conversationStore, getConversation } from '#conversations/conversationStore.ts'
import { isUserMessage } from '#conversations/messageParts.ts'
import { sendMessage } from '#conversations/sending.ts'
import { markTaskSeen } from '#conversations/tasksSeen.ts'
import type { ChatSendOptions } from '#core/chat/chatRequest.ts'

/**
 * Sends a message and marks the conversation's finished tasks as seen. Resolves when the answer has ended, which may be
 * long after the screen has closed.
 */
export function sendFromChat(id: string, text: string, options?: ChatSendOptions) {
  markTaskSeen(id)
  return sendMessage(id, text, options)
}

/**
 * Resolves to true as soon as the server confirms the message that was just sent. Resolves to false if sending has
 * `ended` without a confirmation.
 */
export function waitUntilMessageReceived(id: string, ended: Promise<unknown>): Promise<boolean> {
  return new Promise((resolve) => {
    const stopWatching = conversationStore.subscribe(() => {
      const question = getConversation(id).messages.findLast(isUserMessage)
      if (question && !question.unconfirmed) resolve(true)
    })
    void ended.then(() => {
      stopWatching()
      resolve(false)
    })
  })
}
