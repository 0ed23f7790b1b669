import { discardDrafts, loadDraft, NEW_CHAT, saveDraft, swapCompanyDrafts } from '#core/drafts.ts'
import { resetTaskbarCount } from './attention.ts'
import { clearTaskWorkspace, closeArtifactPanel } from './chatPanels.ts'
import { clearPickedCompanies } from './companies.ts'
import { resetComposerBus } from './composerBus.ts'
import { removeConversations } from './conversationStore.ts'
import { forgetSectionChats } from './sectionChats.ts'
import { discardAllQueues, swapQueues } from './sendQueue.ts'
import { studioStore } from './studio.ts'

type ChatReset =
  /**
   * The user has signed out, or another user has signed in. `keepNewChatDraft` keeps the request that the link to the
   * trial page has put into the draft of a new chat.
   */
  | { kind: 'user'; keepNewChatDraft?: boolean }
  /** The company has changed. `from` and `to` identify the companies, always in the same way: by id or by name. */
  | { kind: 'company'; from: string; to: string }

/**
 * Removes the chat data of the previous user or company. The server continues running answers. If the user changes,
 * drafts and queues are deleted. If the company changes, they are kept until the user returns to it. Do not call this
 * when a session has expired, since the same user may sign in again.
 */
export function resetChat(reset: ChatReset) {
  if (reset.kind === 'company') {
    if (reset.from === reset.to) return
    removeConversations(() => true)
    swapQueues(reset.from, reset.to)
    swapCompanyDrafts(reset.from, reset.to)
  } else {
    const kept = reset.keepNewChatDraft ? loadDraft(NEW_CHAT) : ''
    removeConversations(() => true)
    discardAllQueues()
    discardDrafts()
    saveDraft(NEW_CHAT, kept)
    forgetSectionChats()
  }
  resetComposerBus()
  clearPickedCompanies()
  studioStore.set(new Map())
  closeArtifactPanel()
  clearTaskWorkspace()
  resetTaskbarCount()
}
