// Typed work that was cut short where nobody could be asked: by a lost session, a reload, a closed window,
// a change of client in another tab.
// It lies among the drafts of the chat, so it leaves with its user and waits with its company.
import { useInsertionEffect, useRef } from 'react'
import { asRecord, parseJson } from '#base/values.ts'
import { draftIdsFrom, loadDraft, parkDraft, saveDraft } from '#core/drafts.ts'
import { departureStore, tellTyped } from '../topbar/departure.ts'

export const forgetInterrupted = (id: string) => saveDraft(id, '')

/** What was kept under ids with that beginning. */
export const interruptedWork = (start: string) =>
  draftIdsFrom(start).map((id) => ({ id, record: asRecord(parseJson(loadDraft(id))) }))

/** `unsaved` answers with the record if it would be lost now. Without an id nothing is kept. */
export function useKeepInterrupted(id: string | undefined, unsaved: () => object | undefined) {
  const latest = useRef(unsaved)
  // The other kinds of effect end when another view hides the form, which still holds what was typed.
  useInsertionEffect(() => {
    latest.current = unsaved
  })
  useInsertionEffect(() => {
    if (!id) return
    const keep = (company?: string) => {
      const record = latest.current()
      if (!record) return
      tellTyped()
      if (company) parkDraft(company, id, JSON.stringify(record))
      else saveDraft(id, JSON.stringify(record))
    }
    const hide = () => keep()
    // The way back may find the page as it was, with the form open.
    const resume = ({ persisted }: PageTransitionEvent) => persisted && forgetInterrupted(id)
    addEventListener('pagehide', hide)
    addEventListener('pageshow', resume)
    return () => {
      removeEventListener('pagehide', hide)
      removeEventListener('pageshow', resume)
      const departure = departureStore.get()
      if (departure?.of === 'session') keep()
      if (departure?.of === 'company' && departure.elsewhere) keep(departure.from)
    }
  }, [id])
}
