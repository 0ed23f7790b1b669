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
    // The first step after a lost session. Whoever signs in again is offered the note, as in `recovery.ts`.
    if (error instanceof AuthRequired) {
      const kept: RecoveredInvoice = { ...note, corrects: note.associatedId ?? undefined, untyped: true }
      saveDraft(recoveryIdFor(String(note.id)), JSON.stringify(kept))
    }
    throw new Error(withReason('La nota no se descartó: revisala antes del próximo ciclo.', error), { cause: error })
  }
}

/**
 * `note` is the draft in the editor, if the server has just prepared it and nobody has saved it. It goes with its editor,
 * whichever way that is left. What cuts the page short keeps it instead: see `recovery.ts`.
 */
export function usePreparedNote(note: InvoiceDraft | undefined, closeEditor: () => void) {
  const { run, ...discarding } = useAction()
  const saving = useRef<Promise<unknown>>(undefined)
  const discard = useCallback(
    (given: InvoiceDraft) => run(() => discardNote(given), { refresh: ['invoicing'], refreshInBackground: true }),
    [run],
  )

  useEffect(() => {
    if (!note) return
    // Another draft may have been saved here before.
    saving.current = undefined
    let isDiscarded = false
    const discardOnce = async () => {
      if (isDiscarded) return
      isDiscarded = true
      // One that is being saved is wanted, unless that fails.
      await (saving.current ? saving.current.catch(() => discard(note)) : discard(note))
    }
    const unsubscribe = beforeSessionEnd(() => discardOnce().then(closeEditor))
    return () => {
      unsubscribe()
      if (!sessionEndStore.get()) void discardOnce()
    }
  }, [note, discard, closeEditor])

  const trackSave = useCallback(<Saved>(save: Promise<Saved>) => {
    saving.current = save
    save.catch(() => {
      saving.current = undefined
    })
    return save
  }, [])

  return { discard, trackSave, discarding }
}
