// A tab that crashes, or whose memory a telephone takes, says no word. So what is typed is copied as it goes, under the
// name of its tab, and a Web Lock of that name tells the others that the tab lives. Without locks nothing is copied.
import { draftIdsWithPrefix, loadDraft, saveDraft } from '#core/drafts.ts'

const COPY_PREFIX = 'escribiendo:'
const TAB = Math.random().toString(36).slice(2)
const COPY_EVERY_MS = 1000

const lockNameOf = (tab: string) => `brivok:typing:${tab}`
const prefixOf = (tab: string) => `${COPY_PREFIX}${tab}:`
export const copyIdFor = (id: string) => prefixOf(TAB) + id

type Form = { id: string; typed: () => string }
const forms = new Set<Form>()

let lock: 'free' | 'asked' | 'held' = 'free'
let releaseLock = () => {}

/** Only once something is typed: browsers do not keep a page with a lock for the way back. */
function acquireTabLock() {
  if (lock !== 'free' || !navigator.locks) return
  lock = 'asked'
  const hold = () =>
    new Promise<void>((resolve) => {
      lock = 'held'
      releaseLock = () => {
        lock = 'free'
        resolve()
      }
      copyUnsavedText()
    })
  navigator.locks.request(lockNameOf(TAB), hold).catch(() => {})
}

let copyTimer: ReturnType<typeof setTimeout> | undefined

function copyUnsavedText() {
  clearTimeout(copyTimer)
  copyTimer = undefined
  for (const { id, typed } of forms) {
    const text = typed()
    if (text && lock !== 'held') return acquireTabLock()
    saveDraft(copyIdFor(id), text)
  }
}

/** For each time that a form is drawn. */
export function scheduleCopy() {
  copyTimer ??= setTimeout(copyUnsavedText, COPY_EVERY_MS)
}

/** Gives the way to end it, which drops the copy. */
export function startCopying(form: Form): () => void {
  forms.add(form)
  return () => {
    forms.delete(form)
    saveDraft(copyIdFor(form.id), '')
    if (!forms.size) releaseLock()
  }
}

const watchedTabs = new Set<string>()

/**
 * Once a tab is gone, what it had copied becomes kept text like any other, and `onEnd` is called. Where such text lies
 * already, the copy waits until that is answered.
 */
export function recoverFromClosedTabs(onEnd: () => void) {
  for (const copyId of draftIdsWithPrefix(COPY_PREFIX)) {
    const [, tab = ''] = copyId.split(':')
    if (tab === TAB || watchedTabs.has(tab)) continue
    watchedTabs.add(tab)
    void navigator.locks?.request(lockNameOf(tab), () => {
      watchedTabs.delete(tab)
      for (const left of draftIdsWithPrefix(prefixOf(tab))) {
        const id = left.slice(prefixOf(tab).length)
        if (loadDraft(id)) continue
        const text = loadDraft(left)
        // First: a full storage has no room for both.
        saveDraft(left, '')
        saveDraft(id, text)
      }
      onEnd()
    })
  }
}

globalThis.document?.addEventListener('visibilitychange', () => document.hidden && copyUnsavedText())
