import { createStore, useStore } from '#base/store.ts'
import { getConversation } from '#conversations/conversationStore.ts'
import { isUserMessage } from '#conversations/messageParts.ts'
import type { ResendOrigin } from '#conversations/messageTypes.ts'
import { returnMessageIfFilesLost, sendMessage } from '#conversations/sending.ts'
import { confirmAnswerReplacement } from './regenerateAnswer.ts'

export type MessageEdit = {
  turnId: string
  text: string
  rejection?: string
}

/**
 * The message that the user is editing. It is stored outside the component of its turn, which unmounts while the edit
 * is being sent, and is mounted again if the server rejects the edit.
 */
const currentEdit = createStore<MessageEdit | undefined>(undefined)

export const useMessageEdit = (turnId: string) =>
  useStore(currentEdit, (edit) => (edit?.turnId === turnId ? edit : undefined))

export const setMessageEdit = currentEdit.set

/**
 * Sends an edited message. With `replaceLast`, replaces the last turn. Otherwise sends a new message, so that newer
 * messages of other users are kept.
 */
export async function sendMessageEdit(
  conversationId: string,
  edit: MessageEdit,
  options: ResendOrigin & { replaceLast: boolean },
) {
  const text = edit.text.trim()
  if (!text || (options.replaceLast && !(await confirmAnswerReplacement(conversationId)))) return
  currentEdit.set(undefined)
  const replaced = options.replaceLast ? getConversation(conversationId).messages.findLast(isUserMessage) : undefined
  if (returnMessageIfFilesLost(conversationId, replaced, text, options.draftId)) return
  const outcome = await sendMessage(conversationId, text, options)
  if (outcome.status === 'rejected') currentEdit.set({ ...edit, rejection: outcome.reason })
}
