import { useMemo, useState } from 'react'
import type { WorkspacePage } from '#core/api/bankAccountingRecords.ts'
import type { Movements } from '../movements.ts'
import { trySumMovements } from '../totals.ts'

/**
 * Keeps the selected movements as whole records, so that the selection survives a change of tab, page or filter.
 * `revision` is the revision of the source data when the first row was selected.
 */
export function useSelectedMovements(runInfo: WorkspacePage['workspace'] | undefined) {
  const [{ rows, revision }, setChosen] = useState<{ rows: Movements; revision: string }>({ rows: [], revision: '' })
  const currentRevision = runInfo?.revision ?? ''
  const sign = runInfo?.signo_b ?? 1
  return {
    rows,
    revision,
    sign,
    isStale: rows.length > 0 && revision !== currentRevision,
    tally: useMemo(() => trySumMovements(rows, sign), [rows, sign]),
    groupIds: useMemo(() => [...new Set(rows.flatMap(({ grupo }) => grupo || []))], [rows]),
    change: (next: Movements) =>
      setChosen((before) => ({ rows: next, revision: before.rows.length ? before.revision : currentRevision })),
  }
}
