// Typed work that was cut short where nobody could be asked: by a lost session, a reload, a closed window,
// a change of client in another tab, the end of the tab itself.
// It lies among the drafts of the chat, so it leaves with its user and waits with its company.
import { useInsertionEffect, useRef } from 'react'
import { createStore } from '#base/store.ts'
import { asRecord, parseJson } from '#base/values.ts'
import { draftIdsFrom, loadDraft, parkDraft, saveDraft } from '#core/drafts.ts'
import { onTakenElsewhere, tellTaken } from '#core/otherTabs.ts'
import { departureStore, tellTyped } from '../topbar/departure.ts'
import { awaitOtherTabs, copyIdOf, copySoon, copyWhileTyped } from './typedCopies.ts'

/** Changes when there may be more of it, or less: whoever offers it reads anew. */
export const interruptedStore = createStore(0)
const readAnew = () => interruptedStore.update((times) => times + 1)

const ANY = 'interrumpido'

/** In the other tabs too, which may offer the same. */
export function forgetInterrupted(id: string) {
  saveDraft(id, '')
  tellTaken(ANY, id)
  readAnew()
}

/** What was kept under ids with that beginning. */
export const interruptedWork = (start: string) =>
  draftIdsFrom(start).map((id) => ({ id, record: asRecord(parseJson(loadDraft(id))) }))

/** `unsaved` answers with the record if it would be lost now. Without an id nothing is kept. */
export function useKeepInterrupted(id: string | undefined, unsaved: () => object | undefined) {
  const latest = useRef(unsaved)
  // The other kinds of effect end when another view hides the form, which still holds what was typed.
  useInsertionEffect(() => {
    latest.current = unsaved
    if (!id) return
    if (unsaved()) copySoon()
    // At once: should the tab end right after a save, what was saved would be offered again.
    else saveDraft(copyIdOf(id), '')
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
      tellTyped()
      if (company) parkDraft(company, id, text)
      else saveDraft(id, text)
    }
    let endCopies = copyWhileTyped({ id, typed })
    const hide = () => {
      // First: a full storage has no room for both.
      endCopies()
      keep()
    }
    // The way back may find the page as it was, with the form open.
    const resume = ({ persisted }: PageTransitionEvent) => {
      if (!persisted) return
      forgetInterrupted(id)
      endCopies = copyWhileTyped({ id, typed })
    }
    addEventListener('pagehide', hide)
    addEventListener('pageshow', resume)
    return () => {
      removeEventListener('pagehide', hide)
      removeEventListener('pageshow', resume)
      endCopies()
      const departure = departureStore.get()
      if (departure?.of === 'session') keep()
      if (departure?.of !== 'company' || !departure.elsewhere) return
      // The other tab has put the copy aside with the rest.
      parkDraft(departure.from, copyIdOf(id))
      keep(departure.from)
    }
  }, [id])
}

/** Finds what other tabs leave behind, and what they take. */
export function followInterrupted(): () => void {
  const look = () => awaitOtherTabs(readAnew)
  look()
  document.addEventListener('visibilitychange', look)
  const stopListening = onTakenElsewhere(ANY, readAnew)
  return () => {
    document.removeEventListener('visibilitychange', look)
    stopListening()
  }
}
