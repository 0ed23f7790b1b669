import { endSentence } from '#base/text.ts'
import { asText } from '#base/values.ts'
import type { JournalEntry } from '#core/api/ledgerRecords.ts'
import { interruptedWork } from '#kit/unsaved/interrupted.ts'
import { areRows } from '../../shared/checked.ts'
import type { InterruptedKind } from '../../shared/forms/InterruptedWork.tsx'
import type { TypedEntry } from './typedEntry.ts'

const START = 'asiento:'

/** `draft` is what was being edited; absent for a new entry. */
export type KeptEntry = { sociedad: string; draft?: JournalEntry; typed: TypedEntry }

export const interruptionOf = (sociedad: string, draft?: JournalEntry) => `${START}${sociedad}:${draft?.id ?? 'nuevo'}`

export const keptEntries = () =>
  interruptedWork(START).flatMap(({ id, record }) => {
    const work = record as KeptEntry
    return work.typed && areRows(work.typed.lines) ? { id, work } : []
  })

export const interruptedEntriesOf = (sociedad: string): InterruptedKind<KeptEntry> => ({
  read: () => keptEntries().filter(({ work }) => work.sociedad === sociedad),
  tell({ typed }) {
    const glosa = asText(typed.glosa).trim()
    // Its tab may have ended while it saved.
    return `${endSentence(`Quedó un asiento sin guardar${glosa && `: ${glosa}`}`)} Si ya figura en los datos, descartalo`
  },
  resumeLabel: 'Seguir editándolo',
})
