// A tab that crashes, or that a phone closes to free memory, cannot save typed text at that moment. So the text is
// copied every second, under the id of its tab. A Web Lock with this id shows the other tabs that the tab is still
// open. Without locks nothing is copied.
import { draftIdsWithPrefix, loadDraft, saveDraft } from '#core/drafts.ts'

const COPY_PREFIX = 'escribiendo:'
const TAB_ID = Math.random().toString(36).slice(2)
const COPY_EVERY_MS = 1000

const lockNameOfTab = (tab: string) => `brivok:typing:${tab}`
const idPrefixOfStoredCopies = (tab: string) => `${COPY_PREFIX}${tab}:`
export const idOfStoredCopy = (id: string) => idPrefixOfStoredCopies(TAB_ID) + id

type Form = { id: string; getText: () => string }
const forms = new Set<Form>()

let lock: 'free' | 'requested' | 'held' = 'free'
let releaseLock = () => {}

/**
 * Call this only after the user has typed something. The browser does not keep a page with a lock in memory, so the
 * back button would have to load the page again.
 */
function acquireTabLock() {
  if (lock !== 'free' || !navigator.locks) return
  lock = 'requested'
  const holdLock = () =>
    new Promise<void>((resolve) => {
      lock = 'held'
      releaseLock = () => {
        lock = 'free'
        resolve()
      }
      storeUnsavedText()
    })
  navigator.locks.request(lockNameOfTab(TAB_ID), holdLock).catch(() => {})
}

let copyTimer: ReturnType<typeof setTimeout> | undefined

function storeUnsavedText() {
  clearTimeout(copyTimer)
  copyTimer = undefined
  for (const { id, getText } of forms) {
    const text = getText()
    if (text && lock !== 'held') return acquireTabLock()
    saveDraft(idOfStoredCopy(id), text)
  }
}

/** Call this whenever a form renders. Stores the typed text a second later. */
export function scheduleStoringText() {
  copyTimer ??= setTimeout(storeUnsavedText, COPY_EVERY_MS)
}

/**
 * From now on, stores the unsaved text of a form again and again. Returns a function that ends this and deletes the
 * stored copy.
 */
export function startStoringText(form: Form): () => void {
  forms.add(form)
  return () => {
    forms.delete(form)
    saveDraft(idOfStoredCopy(form.id), '')
    if (!forms.size) releaseLock()
  }
}

const watchedTabs = new Set<string>()

/**
 * Watches the other tabs that have copied text. When such a tab closes, moves each copy to its form, where the user can
 * restore it. If a form already has text to restore, its copy stays until later.
 */
export function recoverTextFromClosedTabs(onRecovered: () => void) {
  for (const copyId of draftIdsWithPrefix(COPY_PREFIX)) {
    const [, tab = ''] = copyId.split(':')
    // While nobody is typing in this tab, check its own copies too. They were deleted when their forms were closed, but
    // another tab that switches the client may have stored them again.
    const isTyping = tab === TAB_ID && lock !== 'free'
    if (isTyping || watchedTabs.has(tab)) continue
    watchedTabs.add(tab)
    void navigator.locks?.request(lockNameOfTab(tab), () => {
      watchedTabs.delete(tab)
      for (const formCopyId of draftIdsWithPrefix(idPrefixOfStoredCopies(tab))) {
        const id = formCopyId.slice(idPrefixOfStoredCopies(tab).length)
        if (loadDraft(id)) continue
        const text = loadDraft(formCopyId)
        // Delete the copy before saving the text. If the storage is almost full, there is no room for both.
        saveDraft(formCopyId, '')
        saveDraft(id, text)
      }
      onRecovered()
    })
  }
}

globalThis.document?.addEventListener('visibilitychange', () => document.hidden && storeUnsavedText())
