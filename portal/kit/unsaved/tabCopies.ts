// A tab that crashes, or that a phone closes to free memory, cannot save anything at that moment. So typed text is
// copied every second, under the name of its tab. A Web Lock with that name tells the other tabs that this one is still
// open. Without locks nothing is copied.
import { draftIdsWithPrefix, loadDraft, saveDraft } from '#core/drafts.ts'

const COPY_PREFIX = 'escribiendo:'
const TAB = Math.random().toString(36).slice(2)
const COPY_EVERY_MS = 1000

const lockNameOf = (tab: string) => `brivok:typing:${tab}`
const copyIdPrefixOf = (tab: string) => `${COPY_PREFIX}${tab}:`
export const copyIdFor = (id: string) => copyIdPrefixOf(TAB) + id

type Form = { id: string; getText: () => string }
const forms = new Set<Form>()

let lock: 'free' | 'requested' | 'held' = 'free'
let releaseLock = () => {}

/**
 * Acquires the lock only once something is typed, because browsers do not keep a page with a lock for the back button.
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
      copyUnsavedText()
    })
  navigator.locks.request(lockNameOf(TAB), holdLock).catch(() => {})
}

let copyTimer: ReturnType<typeof setTimeout> | undefined

function copyUnsavedText() {
  clearTimeout(copyTimer)
  copyTimer = undefined
  for (const { id, getText } of forms) {
    const text = getText()
    if (text && lock !== 'held') return acquireTabLock()
    saveDraft(copyIdFor(id), text)
  }
}

/** Call this whenever a form renders. */
export function scheduleCopy() {
  copyTimer ??= setTimeout(copyUnsavedText, COPY_EVERY_MS)
}

/** Starts to copy the text of a form. Returns the function that stops it and deletes the copy. */
export function startCopyingText(form: Form): () => void {
  forms.add(form)
  return () => {
    forms.delete(form)
    saveDraft(copyIdFor(form.id), '')
    if (!forms.size) releaseLock()
  }
}

const watchedTabs = new Set<string>()

/**
 * Waits for the end of every other tab that has copies. Then stores each copy under the id of its form, where the user
 * can restore it, and calls `onEnd`. If there already is text under that id, the copy stays until the user has restored
 * or discarded that text.
 *
 * Treats this tab like a closed one while nobody is typing in it. Its copies are deleted when their forms close, but
 * another tab that switches the client a little later may have stored them again.
 */
export function recoverFromClosedTabs(onEnd: () => void) {
  for (const copyId of draftIdsWithPrefix(COPY_PREFIX)) {
    const [, tab = ''] = copyId.split(':')
    const isTyping = tab === TAB && lock !== 'free'
    if (isTyping || watchedTabs.has(tab)) continue
    watchedTabs.add(tab)
    void navigator.locks?.request(lockNameOf(tab), () => {
      watchedTabs.delete(tab)
      for (const formCopyId of draftIdsWithPrefix(copyIdPrefixOf(tab))) {
        const id = formCopyId.slice(copyIdPrefixOf(tab).length)
        if (loadDraft(id)) continue
        const text = loadDraft(formCopyId)
        // Delete the copy first, because a full storage has no room for both.
        saveDraft(formCopyId, '')
        saveDraft(id, text)
      }
      onEnd()
    })
  }
}

globalThis.document?.addEventListener('visibilitychange', () => document.hidden && copyUnsavedText())
