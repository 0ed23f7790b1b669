import { useEffect, useEffectEvent } from 'react'
import { createStore, useStore } from '#base/store.ts'
import { asRecord, isRecord, parseJson } from '#base/values.ts'
import type { CompanyEntry } from '#core/api/sessionRecords.ts'
import { loadDraft } from '#core/drafts.ts'
import { discardRecovery, recoveryChanges, useSaveTextForRecovery } from './recovery.ts'

/**
 * A form with unsaved text: `base` has the values before typing, `typed` the typed ones. `company` is the company that
 * was chosen, and `shown` the data beside the form.
 */
type SavedForm<Part> = { base: Part; typed: Part; company?: CompanyEntry; shown?: unknown }
type Recovery = { restore: () => void; discard: () => void }

const recoveries = createStore<readonly Recovery[]>([])

/**
 * Returns an entry for each form on the screen that has text to restore. The frame asks the user whether to restore the
 * text.
 */
export const useFormRecoveries = () => useStore(recoveries)

export function restoreOrDiscardForms(choice: keyof Recovery) {
  for (const recovery of recoveries.get()) recovery[choice]()
}

type Form<Part> = { unsaved: () => SavedForm<Part> | undefined; resume: (kept: SavedForm<Part>) => void }

export function useFormRecovery<Part extends object>(name: string | undefined, form: Form<Part>) {
  const id = name && `formulario:${name}`
  useSaveTextForRecovery(id, form.unsaved)
  const resume = useEffectEvent(form.resume)
  const changes = useStore(recoveryChanges)
  useEffect(() => {
    if (!id) return
    const saved = asRecord(parseJson(loadDraft(id)))
    if (!isRecord(saved.base) || !isRecord(saved.typed)) return
    const recovery: Recovery = {
      restore() {
        discardRecovery(id)
        resume(saved as SavedForm<Part>)
      },
      discard: () => discardRecovery(id),
    }
    recoveries.update((all) => [...all, recovery])
    return () => recoveries.update((all) => all.filter((other) => other !== recovery))
  }, [id, changes])
}
