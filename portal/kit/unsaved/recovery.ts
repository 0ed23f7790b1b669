// Keeps typed text if the page closes without a confirmation dialog, for example after a crash or a lost session. The
// text is stored like the drafts of the chat: for one company, and until its user signs out or another user signs in.
import { useInsertionEffect, useRef } from 'react'
import { createStore } from '#base/store.ts'
import { asRecord, parseJson } from '#base/values.ts'
import { draftIdsWithPrefix, loadDraft, saveDraft, saveDraftOfCompany } from '#core/drafts.ts'
import { announceTextRemoved, onTextRemovedInOtherTab } from '#core/otherTabs.ts'
import { markUnsavedTextAsKept, sessionEndStore } from '../topbar/sessionEnd.ts'
import { idOfStoredCopy, recoverTextFromClosedTabs, scheduleStoringText, startStoringText } from './tabCopies.ts'

/**
 * Changes whenever text may have been stored, restored or discarded. Components that offer to restore text then look
 * for it again.
 */
export const recoveryChanges = createStore(0)
const notifyRecoveryChange = () => recoveryChanges.update((times) => times + 1)

const CHANNEL = 'interrumpido'

/**
 * Deletes text that was kept after an interruption. Also tells the other tabs, so that they no longer offer to restore
 * it.
 */
export function discardRecovery(id: string) {
  saveDraft(id, '')
  announceTextRemoved(CHANNEL, id)
  notifyRecoveryChange()
}

/** Returns the kept texts whose id begins with `idPrefix`. */
export const findRecoveries = (idPrefix: string) =>
  draftIdsWithPrefix(idPrefix).map((id) => ({ id, record: asRecord(parseJson(loadDraft(id))) }))

/**
 * Stores the result of `getUnsaved` if the page closes or the session ends while the form is open. `getUnsaved` returns
 * undefined if nothing would be lost. Without an id, nothing is stored.
 */
export function useSaveTextForRecovery(id: string | undefined, getUnsaved: () => object | undefined) {
  const latest = useRef(getUnsaved)
  // Use insertion effects. React ends other effects when another view hides the form, although the form still contains
  // the text.
  useInsertionEffect(() => {
    latest.current = getUnsaved
    if (!id) return
    if (getUnsaved()) scheduleStoringText()
    // There is no unsaved text, so delete the copy at once. If the tab crashed, the user would be asked to restore text
    // that is already saved.
    else saveDraft(idOfStoredCopy(id), '')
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
    let endCopies = startStoringText({ id, getText })
    const onPageHide = () => {
      // Delete the copy before saving the text. If the storage is almost full, there is no room for both.
      endCopies()
      saveText()
    }
    // The browser's back button may bring this page back with its form still open. The stored text is then not needed.
    const onPageShow = ({ persisted }: PageTransitionEvent) => {
      if (!persisted) return
      discardRecovery(id)
      endCopies = startStoringText({ id, getText })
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
      // The other tab has moved all drafts to the previous company, including the copy of this text. Delete the copy
      // there.
      saveDraftOfCompany(sessionEnd.from, idOfStoredCopy(id))
      saveText(sessionEnd.from)
    }
  }, [id])
}

/** Notices when another tab closes with unsaved text, and when another tab restores or discards text. */
export function watchRecoveries(): () => void {
  const checkClosedTabs = () => recoverTextFromClosedTabs(notifyRecoveryChange)
  checkClosedTabs()
  document.addEventListener('visibilitychange', checkClosedTabs)
  const stopListening = onTextRemovedInOtherTab(CHANNEL, notifyRecoveryChange)
  return () => {
    document.removeEventListener('visibilitychange', checkClosedTabs)
    stopListening()
  }
}
