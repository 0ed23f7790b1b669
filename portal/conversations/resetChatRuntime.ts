import { discardDrafts, loadDraft, NEW_CHAT, saveDraft, swapDrafts } from '#core/drafts.ts'
import { resetAttentionCount } from './attention.ts'
import { clearTaskWorkspace, closeArtifactPanel } from './chatPanels.ts'
import { clearPickedCompanies } from './companies.ts'
import { resetComposerBus } from './composerBus.ts'
import { removeConversations } from './conversationStore.ts'
import { forgetSectionChats } from './sectionChats.ts'
import { discardQueues, swapQueues } from './sendQueue.ts'
import { studioStore } from './studio.ts'

type ChatReset =
  /** A sign-out, or another user. `keepNewChatDraft` keeps the request that a new user has typed on the trial page. */
  | { kind: 'user'; keepNewChatDraft?: boolean }
  /** A company switch. `from` and `to` can be any stable names of the two companies. */
  | { kind: 'company'; from: string; to: string }

/**
 * Removes everything that the chat holds of a user or a company. Running answers are no longer followed, but the server
 * continues them. Drafts and queues are deleted with their user, but kept for their company. Not needed after an
 * expired session.
 */
export function resetChatRuntime(reset: ChatReset) {
  if (reset.kind === 'company') {
    if (reset.from === reset.to) return
    removeConversations(() => true)
    swapQueues(reset.from, reset.to)
    swapDrafts(reset.from, reset.to)
  } else {
    const kept = reset.keepNewChatDraft ? loadDraft(NEW_CHAT) : ''
    removeConversations(() => true)
    discardQueues()
    discardDrafts()
    saveDraft(NEW_CHAT, kept)
    forgetSectionChats()
  }
  resetComposerBus()
  clearPickedCompanies()
  studioStore.set(new Map())
  closeArtifactPanel()
  clearTaskWorkspace()
  resetAttentionCount()
}
