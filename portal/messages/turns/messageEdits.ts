import { createStore, useStore } from '#base/store.ts'
import { sendMessage } from '#conversations/sending.ts'
import type { ChatSendOptions } from '#core/chat/chatRequest.ts'

export type MessageEdit = {
  turnId: string
  text: string
  rejection?: string
  /** It was opened from the composer, to which the focus then returns. */
  recalled?: boolean
}

/** Kept outside the turn, which leaves the list while its replacement is sent and comes back if that is refused. */
const openEdit = createStore<MessageEdit | undefined>(undefined)

export const useMessageEdit = (turnId: string) =>
  useStore(openEdit, (edit) => (edit?.turnId === turnId ? edit : undefined))

export const setMessageEdit = openEdit.set

/** Without `replaceLast` the text goes as a new message: others have written since, and theirs must stay. */
export async function sendMessageEdit(conversationId: string, edit: MessageEdit, options: ChatSendOptions) {
  const text = edit.text.trim()
  if (!text) return
  openEdit.set(undefined)
  const outcome = await sendMessage(conversationId, text, options)
  if (outcome.status === 'refused') openEdit.set({ ...edit, rejection: outcome.reason })
}
