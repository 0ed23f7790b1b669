import { useState } from 'react'
import type { ReceivedBillRow } from '#core/api/billRecords.ts'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { useMarkBillPaid } from '#widgets/useMarkBillPaid.ts'
import { platformRowKey } from '#workspaces/shared/analytics/data/createPaging.ts'

/**
 * Marks bills as paid or unpaid. Call this in the workspace, not in the row, since the row may close or disappear
 * before the server responds.
 */
export function useToggleBillPaid() {
  const { send, ...outcome } = useMarkBillPaid()
  const [last, setLast] = useState<ReceivedBillRow>()

  /** Toggles the mark. `paid` is what the clicked button showed, even if the row has been refreshed since. */
  function toggle(row: ReceivedBillRow, paid: boolean) {
    if (outcome.busy) return
    setLast(row)
    void send({ plataforma: row.platform, entidad: 'facturas', ext_id: row.ext_id, estado: paid ? null : 'pagada' })
  }
  return { ...outcome, last, key: last && platformRowKey(last), toggle }
}

export type PaidMarks = ReturnType<typeof useToggleBillPaid>

/**
 * Shows why the last bill could not be marked. Render this only while the row of that bill is closed, because an open
 * row already shows the error.
 */
export function PaidMarkError({ marks: { last, error, dismiss } }: { marks: PaidMarks }) {
  if (!last) return null
  return <ActionLine error={error && `${last.plataforma_nombre} ${last.numero}: ${error}`} dismiss={dismiss} />
}
