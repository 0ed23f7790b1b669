import { createStore, useStore } from '#base/store.ts'
import { getConversation } from '#conversations/conversationStore.ts'
import { isUserMessage } from '#conversations/messageParts.ts'
import type { ResendOrigin } from '#conversations/messageTypes.ts'
import { returnIfFilesLost, sendMessage } from '#conversations/sending.ts'
import { confirmReplacedAnswer } from './askAgain.ts'

export type MessageEdit = {
  turnId: string
  text: string
  rejection?: string
}

/**
 * The open edit. It is stored outside the turn, which unmounts while the edit is being sent, and returns if the server
 * rejects it.
 */
const openEdit = createStore<MessageEdit | undefined>(undefined)

export const useMessageEdit = (turnId: string) =>
  useStore(openEdit, (edit) => (edit?.turnId === turnId ? edit : undefined))

export const setMessageEdit = openEdit.set

/**
 * Sends an edit. Without `replaceLast` it is sent as a new message, so that the messages written by others since then
 * stay.
 */
export async function sendMessageEdit(
  conversationId: string,
  edit: MessageEdit,
  options: ResendOrigin & { replaceLast: boolean },
) {
  const text = edit.text.trim()
  if (!text || (options.replaceLast && !(await confirmReplacedAnswer(conversationId)))) return
  openEdit.set(undefined)
  const replaced = options.replaceLast ? getConversation(conversationId).messages.findLast(isUserMessage) : undefined
  if (returnIfFilesLost(conversationId, replaced, text, options.draftId)) return
  const outcome = await sendMessage(conversationId, text, options)
  if (outcome.status === 'rejected') openEdit.set({ ...edit, rejection: outcome.reason })
}
