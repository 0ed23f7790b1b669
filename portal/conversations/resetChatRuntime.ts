import { discardDrafts, loadDraft, NEW_CHAT, saveDraft, swapDrafts } from '#core/drafts.ts'
import { clearAttention } from './attention.ts'
import { clearPickedCompanies } from './companies.ts'
import { resetComposerBus } from './composerBus.ts'
import { removeConversations } from './conversationStore.ts'
import { clearTaskWorkspace, closeArtifactPanel } from './panels.ts'
import { forgetSectionChats } from './sectionChats.ts'
import { discardQueues, swapQueues } from './sendQueue.ts'
import { studioStore } from './studio.ts'

type ChatReset =
  /** A sign-out, or another user. `keepNewChatDraft` is for the request that the trial page left for the newcomer. */
  | { of: 'user'; keepNewChatDraft?: boolean }
  /** An accountant goes to another client. `from` and `to` are any stable names of the two companies. */
  | { of: 'company'; from: string; to: string }

/**
 * Empties what the chat holds of a user or of a company. Answers are no longer followed, and the server's work on them
 * goes on. Drafts and queues leave with their user, and wait with their company. A lost session needs no call.
 */
export function resetChatRuntime(reset: ChatReset) {
  if (reset.of === 'company') {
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
  clearAttention()
}
