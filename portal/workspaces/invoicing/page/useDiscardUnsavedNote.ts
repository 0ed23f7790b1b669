import { useCallback, useEffect, useRef } from 'react'
import { addErrorReason, isNotFound } from '#core/api/errors.ts'
import type { InvoiceDraft } from '#core/api/invoicing/invoiceRecords.ts'
import { useAction } from '#kit/actions/useAction.ts'
import { beforeSessionEnd } from '#kit/topbar/sessionEnd.ts'
import { discardDraft } from '../parts/discardDraft.ts'

export async function discardCreditOrDebitNote(note: InvoiceDraft) {
  try {
    await discardDraft(note)
  } catch (error) {
    const whatFailed = 'No descartamos la nota: sigue como borrador.'
    // The server's "not found" would sound as if the note no longer existed.
    const message = isNotFound(error)
      ? `${whatFailed} Si es de otra empresa, elegila arriba para descartarla.`
      : addErrorReason(whatFailed, error)
    throw new Error(message, { cause: error })
  }
}

/**
 * Discards a new credit or debit note if the user closes its editor without saving it, because the next billing cycle
 * would issue it. `note` is the draft that the server has created for the editor, or undefined if no new note is open.
 * `belongsToChosenCompany` is false after another tab has switched the company. The server then cannot discard the note.
 */
export function useDiscardUnsavedNote(
  note: InvoiceDraft | undefined,
  belongsToChosenCompany: boolean,
  closeEditor: () => void,
) {
  const { run, ...discarding } = useAction()
  /** Whether the note is saved or already discarded. */
  const isSettled = useRef(false)

  const discard = useCallback(async () => {
    if (!note || isSettled.current) return
    isSettled.current = true
    await run(() => discardCreditOrDebitNote(note), { refresh: ['invoicing'], refreshInBackground: true })
  }, [note, run])

  useEffect(() => {
    isSettled.current = false
    return () => void discard()
  }, [discard])

  // Discard the note before the user switches to another company. If another tab has switched already, keep the editor
  // open, so that the user can switch back and save the note.
  useEffect(() => {
    if (note && belongsToChosenCompany) return beforeSessionEnd(() => discard().then(closeEditor))
  }, [note, belongsToChosenCompany, discard, closeEditor])

  /** Prevents the note from being discarded while it is being saved. */
  const trackSave = useCallback(<Saved>(save: Promise<Saved>) => {
    isSettled.current = true
    save.catch(() => {
      isSettled.current = false
    })
    return save
  }, [])

  return { trackSave, discarding }
}
