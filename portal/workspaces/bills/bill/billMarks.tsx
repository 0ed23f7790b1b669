import { useState } from 'react'
import type { ReceivedBillRow } from '#core/api/billRecords.ts'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { InlineAction } from '#kit/actions/InlineAction.tsx'
import { useMarkBillPaid } from '#widgets/useMarkBillPaid.ts'
import { platformRowKey } from '#workspaces/shared/analytics/data/createPaging.ts'
import { useBillsTexts } from '../billsTexts.ts'

const billName = (row: ReceivedBillRow) => `${row.plataforma_nombre} ${row.numero}`

/**
 * Marks bills as paid or unpaid. Call this in the workspace, not in the row, since the row may close or disappear
 * before the server responds.
 */
export function useBillMarks() {
  const t = useBillsTexts()
  const { send, ...outcome } = useMarkBillPaid()
  const [last, setLast] = useState<{ row: ReceivedBillRow; wasPaid: boolean }>()

  /** Toggles the mark. `paid` is what the clicked button showed, even if the row has been refreshed since. */
  function toggle(row: ReceivedBillRow, paid: boolean) {
    if (outcome.busy) return
    setLast({ row, wasPaid: paid })
    void send(
      { plataforma: row.platform, entidad: 'facturas', ext_id: row.ext_id, estado: paid ? null : 'pagada' },
      t(paid ? 'bill.unmarked' : 'bill.marked', { name: billName(row) }),
    )
  }
  return { ...outcome, last, key: last && platformRowKey(last.row), toggle }
}

export type BillMarks = ReturnType<typeof useBillMarks>

/**
 * Shows the result of the last mark if its bill is no longer open. The user can undo the mark here even if the bill has
 * disappeared from the list.
 */
export function MarkOutcome({ marks: { last, toggle, busy, error, notice, dismiss } }: { marks: BillMarks }) {
  const t = useBillsTexts()
  if (!last) return null
  const done = notice && (
    <>
      {notice}
      {!last.wasPaid && !busy && <InlineAction onClick={() => toggle(last.row, true)}>{t('bill.unmark')}</InlineAction>}
    </>
  )
  return <ActionLine error={error && `${billName(last.row)}: ${error}`} notice={done} dismiss={dismiss} />
}
