import { useEffect, useEffectEvent } from 'react'
import { createStore, useStore } from '#base/store.ts'
import { asRecord, isRecord, parseJson } from '#base/values.ts'
import type { CompanyEntry } from '#core/api/sessionRecords.ts'
import { loadDraft } from '#core/drafts.ts'
import { discardRecovery, recoveryChanges, useSaveForRecovery } from './recovery.ts'

/**
 * The values before the user typed, the typed ones, the company chosen then, and the data that was shown beside the
 * form.
 */
type SavedForm<Part> = { base: Part; typed: Part; company?: CompanyEntry; shown?: unknown }
type Recovery = { restore: () => void; discard: () => void }

const recoveries = createStore<readonly Recovery[]>([])

/** The recovered text of the forms on screen. The frame asks the user whether to restore it. */
export const useFormRecoveries = () => useStore(recoveries)

export function restoreOrDiscardForms(choice: keyof Recovery) {
  for (const recovery of recoveries.get()) recovery[choice]()
}

type Form<Part> = { unsaved: () => SavedForm<Part> | undefined; resume: (kept: SavedForm<Part>) => void }

export function useFormRecovery<Part extends object>(name: string | undefined, form: Form<Part>) {
  const id = name && `formulario:${name}`
  useSaveForRecovery(id, form.unsaved)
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
