// Typed work that was cut short where nobody could be asked: by a lost session, a reload, a closed window,
// a change of client in another tab, the end of the tab itself.
// It lies among the drafts of the chat, so it leaves with its user and waits with its company.
import { useInsertionEffect, useRef } from 'react'
import { createStore } from '#base/store.ts'
import { asRecord, parseJson } from '#base/values.ts'
import { draftIdsWithPrefix, loadDraft, saveDraft, saveDraftOfCompany } from '#core/drafts.ts'
import { announceTaken, onTakenInOtherTab } from '#core/otherTabs.ts'
import { markTextKept, sessionEndStore } from '../topbar/sessionEnd.ts'
import { copyIdFor, recoverFromClosedTabs, scheduleCopy, startCopying } from './tabCopies.ts'

/** Changes when there may be more of it, or less: whoever offers it reads anew. */
export const recoveryChanges = createStore(0)
const notifyRecoveryChange = () => recoveryChanges.update((times) => times + 1)

const CHANNEL = 'interrumpido'

/** In the other tabs too, which may offer the same. */
export function discardRecovery(id: string) {
  saveDraft(id, '')
  announceTaken(CHANNEL, id)
  notifyRecoveryChange()
}

/** What was kept under ids with that beginning. */
export const findRecoveries = (start: string) =>
  draftIdsWithPrefix(start).map((id) => ({ id, record: asRecord(parseJson(loadDraft(id))) }))

/** `unsaved` answers with the record if it would be lost now. Without an id nothing is kept. */
export function useSaveForRecovery(id: string | undefined, unsaved: () => object | undefined) {
  const latest = useRef(unsaved)
  // The other kinds of effect end when another view hides the form, which still holds what was typed.
  useInsertionEffect(() => {
    latest.current = unsaved
    if (!id) return
    if (unsaved()) scheduleCopy()
    // At once: should the tab end right after a save, what was saved would be offered again.
    else saveDraft(copyIdFor(id), '')
  })
  useInsertionEffect(() => {
    if (!id) return
    const typed = () => {
      const record = latest.current()
      return record ? JSON.stringify(record) : ''
    }
    const keep = (company?: string) => {
      const text = typed()
      if (!text) return
      markTextKept()
      if (company) saveDraftOfCompany(company, id, text)
      else saveDraft(id, text)
    }
    let endCopies = startCopying({ id, typed })
    const hide = () => {
      // First: a full storage has no room for both.
      endCopies()
      keep()
    }
    // The way back may find the page as it was, with the form open.
    const resume = ({ persisted }: PageTransitionEvent) => {
      if (!persisted) return
      discardRecovery(id)
      endCopies = startCopying({ id, typed })
    }
    addEventListener('pagehide', hide)
    addEventListener('pageshow', resume)
    return () => {
      removeEventListener('pagehide', hide)
      removeEventListener('pageshow', resume)
      endCopies()
      const sessionEnd = sessionEndStore.get()
      if (sessionEnd?.of === 'session') keep()
      if (sessionEnd?.of !== 'company' || !sessionEnd.elsewhere) return
      // The other tab has put the copy aside with the rest.
      saveDraftOfCompany(sessionEnd.from, copyIdFor(id))
      keep(sessionEnd.from)
    }
  }, [id])
}

/** Finds what other tabs leave behind, and what they take. */
export function watchRecoveries(): () => void {
  const look = () => recoverFromClosedTabs(notifyRecoveryChange)
  look()
  document.addEventListener('visibilitychange', look)
  const stopListening = onTakenInOtherTab(CHANNEL, notifyRecoveryChange)
  return () => {
    document.removeEventListener('visibilitychange', look)
    stopListening()
  }
}
