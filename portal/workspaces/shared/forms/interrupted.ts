// Typed work that was cut short where nobody could be asked: by a lost session, a reload, a closed window,
// a change of client in another tab.
// It lies among the drafts of the chat, so it leaves with its user and waits with its company.
import { useEffect, useEffectEvent } from 'react'
import { asRecord, parseJson } from '#base/values.ts'
import { draftIdsFrom, loadDraft, parkDraft, saveDraft } from '#conversations/drafts.ts'
import { departureStore } from '#kit/topbar/departure.ts'

export const forgetInterrupted = (id: string) => saveDraft(id, '')

/** What was kept under ids with that beginning. */
export const interruptedWork = (start: string) =>
  draftIdsFrom(start).map((id) => ({ id, record: asRecord(parseJson(loadDraft(id))) }))

/** `unsaved` answers with the record if it would be lost now. */
export function useKeepInterrupted(id: string, unsaved: () => object | undefined) {
  const keep = useEffectEvent((company?: string) => {
    const record = unsaved()
    if (!record) return
    if (company) parkDraft(company, id, JSON.stringify(record))
    else saveDraft(id, JSON.stringify(record))
  })
  useEffect(() => {
    // The way back may find the page as it was, with the form open.
    const resume = () => forgetInterrupted(id)
    const hide = () => keep()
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
