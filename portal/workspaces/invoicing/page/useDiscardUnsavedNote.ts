import { useCallback, useEffect, useRef } from 'react'
import { addErrorReason } from '#core/api/errors.ts'
import type { InvoiceDraft } from '#core/api/invoicing/invoiceRecords.ts'
import { useAction } from '#kit/actions/useAction.ts'
import { beforeSessionEnd } from '#kit/topbar/sessionEnd.ts'
import { discardDraft } from '../parts/discardDraft.ts'

export async function discardCreditOrDebitNote(note: InvoiceDraft) {
  try {
    await discardDraft(note)
  } catch (error) {
    throw new Error(addErrorReason('No descartamos la nota: sigue como borrador.', error), { cause: error })
  }
}

/**
 * Discards a new credit or debit note if the user closes its editor without saving it, because the next billing cycle
 * would issue it. `note` is the draft that the server has created for the editor, or undefined if no new note is open.
 */
export function useDiscardUnsavedNote(note: InvoiceDraft | undefined, closeEditor: () => void) {
  const { run, ...discarding } = useAction()
  /** Whether the note is saved or already discarded. */
  const isSettled = useRef(false)

  useEffect(() => {
    if (!note) return
    isSettled.current = false
    const discard = async () => {
      if (isSettled.current) return
      isSettled.current = true
      await run(() => discardCreditOrDebitNote(note), { refresh: ['invoicing'], refreshInBackground: true })
    }
    const unregister = beforeSessionEnd(() => discard().then(closeEditor))
    return () => {
      unregister()
      void discard()
    }
  }, [note, run, closeEditor])

  /** Prevents the note from being discarded while it is being saved. */
  const trackSave = useCallback(<Saved>(save: Promise<Saved>) => {
    isSettled.current = true
    save.catch(() => {
      isSettled.current = false
    })
    return save
  }, [])

  /** Prevents the note from being discarded when its editor closes. */
  const keepNote = () => {
    isSettled.current = true
  }

  return { trackSave, keepNote, discarding }
}
