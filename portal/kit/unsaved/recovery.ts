// Keeps typed text if the page ends without a confirmation dialog: after a lost session, a reload or a crash, when the
// window is closed, or when another tab switches the client. The text is stored with the drafts of the chat, so it is
// deleted with its user and belongs to its company.
import { useInsertionEffect, useRef } from 'react'
import { createStore } from '#base/store.ts'
import { asRecord, parseJson } from '#base/values.ts'
import { draftIdsWithPrefix, loadDraft, saveDraft, saveDraftOfCompany } from '#core/drafts.ts'
import { announceTextRemoved, onTextRemovedInOtherTab } from '#core/otherTabs.ts'
import { markUnsavedTextAsKept, sessionEndStore } from '../topbar/sessionEnd.ts'
import { copyIdFor, recoverFromClosedTabs, scheduleCopy, startCopyingText } from './tabCopies.ts'

/**
 * Changes whenever text may have been kept, restored or discarded. Components that offer kept text then look for it
 * again.
 */
export const recoveryChanges = createStore(0)
const notifyRecoveryChange = () => recoveryChanges.update((times) => times + 1)

const CHANNEL = 'interrumpido'

/** Deletes kept text and tells the other tabs, which may offer it too. */
export function discardRecovery(id: string) {
  saveDraft(id, '')
  announceTextRemoved(CHANNEL, id)
  notifyRecoveryChange()
}

/** Returns the kept text under all ids that begin with `idPrefix`. */
export const findRecoveries = (idPrefix: string) =>
  draftIdsWithPrefix(idPrefix).map((id) => ({ id, record: asRecord(parseJson(loadDraft(id))) }))

/**
 * Keeps the result of `getUnsaved` if the page ends. `getUnsaved` returns undefined if nothing would be lost. Without
 * an id nothing is kept.
 */
export function useSaveForRecovery(id: string | undefined, getUnsaved: () => object | undefined) {
  const latest = useRef(getUnsaved)
  // Insertion effects, because the other effects end when another view hides the form, which still contains the text.
  useInsertionEffect(() => {
    latest.current = getUnsaved
    if (!id) return
    if (getUnsaved()) scheduleCopy()
    // Delete the copy at once. If the tab crashed right after a save, the saved text would be offered again.
    else saveDraft(copyIdFor(id), '')
  })
  useInsertionEffect(() => {
    if (!id) return
    const getText = () => {
      const record = latest.current()
      return record ? JSON.stringify(record) : ''
    }
    const saveText = (company?: string) => {
      const text = getText()
      if (!text) return
      markUnsavedTextAsKept()
      if (company) saveDraftOfCompany(company, id, text)
      else saveDraft(id, text)
    }
    let endCopies = startCopyingText({ id, getText })
    const onPageHide = () => {
      // Delete the copy first, because a full storage has no room for both.
      endCopies()
      saveText()
    }
    // The browser's back button may restore the page as it was, with the form open.
    const onPageShow = ({ persisted }: PageTransitionEvent) => {
      if (!persisted) return
      discardRecovery(id)
      endCopies = startCopyingText({ id, getText })
    }
    addEventListener('pagehide', onPageHide)
    addEventListener('pageshow', onPageShow)
    return () => {
      removeEventListener('pagehide', onPageHide)
      removeEventListener('pageshow', onPageShow)
      endCopies()
      const sessionEnd = sessionEndStore.get()
      if (sessionEnd?.kind === 'session') saveText()
      if (sessionEnd?.kind !== 'company' || !sessionEnd.inOtherTab) return
      // The other tab has already moved this tab's copy to the drafts of the previous company, so delete it there.
      saveDraftOfCompany(sessionEnd.from, copyIdFor(id))
      saveText(sessionEnd.from)
    }
  }, [id])
}

/** Watches for text that other tabs leave behind, restore or discard. */
export function watchRecoveries(): () => void {
  const checkClosedTabs = () => recoverFromClosedTabs(notifyRecoveryChange)
  checkClosedTabs()
  document.addEventListener('visibilitychange', checkClosedTabs)
  const stopListening = onTextRemovedInOtherTab(CHANNEL, notifyRecoveryChange)
  return () => {
    document.removeEventListener('visibilitychange', checkClosedTabs)
    stopListening()
  }
}
