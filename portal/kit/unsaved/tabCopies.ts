// A tab that crashes, or whose memory a telephone takes, says no word. So what is typed is copied as it goes, under the
// name of its tab, and a Web Lock of that name tells the others that the tab lives. Without locks nothing is copied.
import { draftIdsWithPrefix, loadDraft, saveDraft } from '#core/drafts.ts'

const START = 'escribiendo:'
const TAB = Math.random().toString(36).slice(2)
const COPY_EVERY_MS = 1000

const lockOf = (tab: string) => `brivok:typing:${tab}`
const startOf = (tab: string) => `${START}${tab}:`
export const copyIdFor = (id: string) => startOf(TAB) + id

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
      copyTyped()
    })
  navigator.locks.request(lockOf(TAB), hold).catch(() => {})
}

let pause: ReturnType<typeof setTimeout> | undefined

function copyTyped() {
  clearTimeout(pause)
  pause = undefined
  for (const { id, typed } of forms) {
    const text = typed()
    if (text && lock !== 'held') return acquireTabLock()
    saveDraft(copyIdFor(id), text)
  }
}

/** For each time that a form is drawn. */
export function scheduleCopy() {
  pause ??= setTimeout(copyTyped, COPY_EVERY_MS)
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

const awaited = new Set<string>()

/**
 * Once a tab is gone, what it had copied becomes kept text like any other, and `onEnd` is called. Where such text lies
 * already, the copy waits until that is answered.
 */
export function recoverFromClosedTabs(onEnd: () => void) {
  for (const copyId of draftIdsWithPrefix(START)) {
    const [, tab = ''] = copyId.split(':')
    if (tab === TAB || awaited.has(tab)) continue
    awaited.add(tab)
    void navigator.locks?.request(lockOf(tab), () => {
      awaited.delete(tab)
      for (const left of draftIdsWithPrefix(startOf(tab))) {
        const id = left.slice(startOf(tab).length)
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

globalThis.document?.addEventListener('visibilitychange', () => document.hidden && copyTyped())
