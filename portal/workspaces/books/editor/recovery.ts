import { addFullStop } from '#base/text.ts'
import { asText } from '#base/values.ts'
import type { JournalEntry } from '#core/api/ledgerRecords.ts'
import { findRecoveries } from '#kit/unsaved/recovery.ts'
import type { RecoveryKind } from '../../shared/forms/RecoveredWork.tsx'
import { isRecordList } from '../../shared/validateResponse.ts'
import type { TypedEntry } from './typedEntry.ts'

const ID_PREFIX = 'asiento:'

/**
 * An unsaved entry that was recovered. `draft` is the draft that the user was editing, or undefined for a new entry.
 */
export type RecoveredEntry = { sociedad: string; draft?: JournalEntry; typed: TypedEntry }

export const entryRecoveryId = (sociedad: string, draft?: JournalEntry) =>
  `${ID_PREFIX}${sociedad}:${draft?.id ?? 'nuevo'}`

export const findRecoveredEntries = () =>
  findRecoveries(ID_PREFIX).flatMap(({ id, record }) => {
    const work = record as RecoveredEntry
    return work.typed && isRecordList(work.typed.lines) ? { id, work } : []
  })

export const createEntryRecovery = (sociedad: string): RecoveryKind<RecoveredEntry> => ({
  read: () => findRecoveredEntries().filter(({ work }) => work.sociedad === sociedad),
  describe({ typed }) {
    const glosa = asText(typed.glosa).trim()
    // The tab may have been closed during a save, so the entry may already be stored.
    return `${addFullStop(`Todavía tenemos el asiento que estabas escribiendo${glosa && `: ${glosa}`}`)} Quizás ya quedó guardado. Fijate en la lista de asientos: si está, descartalo; si no, seguí editándolo`
  },
  resumeLabel: 'Seguir editándolo',
})
