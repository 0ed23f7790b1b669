import type { QueryClient } from '@tanstack/react-query'
import { conversationStore, getConversation } from '../runtime/conversationStore.ts'
import { isUserMessage } from '../runtime/messageParts.ts'
import type { SendOptions } from '../runtime/messageTypes.ts'
import { sendMessage } from '../runtime/sending.ts'
import { markTaskSeen } from '../runtime/tasksSeen.ts'

/** What the agent may have changed while it answered. */
const CHANGED_BY_AGENT = [
  'conversations',
  'board',
  'widget',
  'requests',
  'request',
  'schedules',
  'platforms',
  'archivos',
  'export-versions',
  'workspace',
]

/** Resolves when the answer has ended, which may be long after the screen has gone. */
export async function sendFromChat(cache: QueryClient, id: string, text: string, options?: SendOptions) {
  markTaskSeen(id)
  const outcome = await sendMessage(id, text, options)
  if (outcome.status === 'refused') return outcome
  for (const key of CHANGED_BY_AGENT) void cache.invalidateQueries({ queryKey: [key] })
  return outcome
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
