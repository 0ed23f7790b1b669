import { useCallback, useEffect, useRef } from 'react'
import { AuthRequired, withReason } from '#core/api/errors.ts'
import type { InvoiceDraft } from '#core/api/invoicing/invoiceRecords.ts'
import { saveDraft } from '#core/drafts.ts'
import { useAction } from '#kit/actions/useAction.ts'
import { beforeSessionEnd, sessionEndStore } from '#kit/topbar/sessionEnd.ts'
import { type RecoveredInvoice, recoveryIdFor } from '../editor/recovery.ts'
import { discardDraft } from '../parts/discardDraft.ts'

export async function discardNote(note: InvoiceDraft) {
  try {
    await discardDraft(note)
  } catch (error) {
    // The session was already lost before this request. Keep the note, so that the user can resume it after signing in,
    // as in `recovery.ts`.
    if (error instanceof AuthRequired) {
      const recovered: RecoveredInvoice = { ...note, corrects: note.associatedId ?? undefined, untyped: true }
      saveDraft(recoveryIdFor(String(note.id)), JSON.stringify(recovered))
    }
    throw new Error(
      withReason(
        'No descartamos la nota: sigue como borrador. Revisala antes del próximo ciclo de facturación, porque podría emitirse.',
        error,
      ),
      { cause: error },
    )
  }
}

/**
 * Discards a new credit or debit note if the user closes its editor or leaves the page without saving it. `note` is the
 * draft that the server has created for the editor, or undefined if no new note is open. After a lost session or a
 * reload, the note is kept instead: see `recovery.ts`.
 */
export function useDiscardUnsavedNote(note: InvoiceDraft | undefined, closeEditor: () => void) {
  const { run, ...discarding } = useAction()
  const pendingSave = useRef<Promise<unknown>>(undefined)
  const discard = useCallback(
    (draft: InvoiceDraft) => run(() => discardNote(draft), { refresh: ['invoicing'], refreshInBackground: true }),
    [run],
  )

  useEffect(() => {
    if (!note) return
    // Forget the save of a previous draft.
    pendingSave.current = undefined
    let isDiscarded = false
    const discardOnce = async () => {
      if (isDiscarded) return
      isDiscarded = true
      // Keep a note that is being saved, unless the save fails.
      await (pendingSave.current ? pendingSave.current.catch(() => discard(note)) : discard(note))
    }
    const unsubscribe = beforeSessionEnd(() => discardOnce().then(closeEditor))
    return () => {
      unsubscribe()
      if (!sessionEndStore.get()) void discardOnce()
    }
  }, [note, discard, closeEditor])

  const trackSave = useCallback(<Saved>(save: Promise<Saved>) => {
    pendingSave.current = save
    save.catch(() => {
      pendingSave.current = undefined
    })
    return save
  }, [])

  return { discard, trackSave, discarding }
}
