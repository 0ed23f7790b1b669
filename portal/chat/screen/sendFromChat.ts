import { conversationStore, getConversation } from '#conversations/conversationStore.ts'
import { isUserMessage } from '#conversations/messageParts.ts'
import { sendMessage } from '#conversations/sending.ts'
import { markTaskSeen } from '#conversations/tasksSeen.ts'
import type { ChatSendOptions } from '#core/chat/chatRequest.ts'

/** Resolves when the answer has ended, which may be long after the screen has gone. */
export function sendFromChat(id: string, text: string, options?: ChatSendOptions) {
  markTaskSeen(id)
  return sendMessage(id, text, options)
}

/** Whether the server has the message just sent: known as soon as its answer begins, or else when the send has `ended`. */
export function wasReceived(id: string, ended: Promise<unknown>): Promise<boolean> {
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
