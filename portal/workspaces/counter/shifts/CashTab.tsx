import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { focusAncestorOnRemoval } from '#base/focusAncestorOnRemoval.ts'
import { EmptyState } from '#kit/loading/ScreenState.tsx'
import type { Columns } from '#kit/table/columns.ts'
import { formatDateTime } from '#locale/formatDates.ts'
import { centsToMoney } from '../../shared/figures.ts'
import { RecordTable, TwoLineCell } from '../../shared/page/RecordTable.tsx'
import { TitledCard } from '../../shared/page/TitledCard.tsx'
import type { Writes } from '../../shared/page/useWrites.ts'
import { shiftsQuery } from '../queries.ts'
import { type CashShift, isShiftOpen } from '../records.ts'
import { CashShiftDrawer } from './CashShiftDrawer.tsx'
import { OpenShiftPanel } from './OpenShiftPanel.tsx'
import { formatAmountAndCountSold, renderCashDifference, ShiftStatePill } from './shiftValues.tsx'

const TILL_COLUMN = {
  key: 'till',
  header: 'Caja / Depósito',
  render: ({ cajaNombre, depositoNombre, abiertoAt }: CashShift) => (
    <TwoLineCell secondLine={formatDateTime(abiertoAt)}>
      <span className="font-semibold">{cajaNombre}</span> {depositoNombre && `(${depositoNombre})`}
    </TwoLineCell>
  ),
}

const COLUMNS: Columns<CashShift> = [
  TILL_COLUMN,
  { key: 'state', header: 'Estado', render: (shift) => <ShiftStatePill shift={shift} /> },
  { key: 'sold', header: 'Ventas', align: 'right', render: formatAmountAndCountSold },
  {
    key: 'expected',
    header: 'Esperado',
    align: 'right',
    render: (shift) => centsToMoney(shift.efectivoEsperadoCentavos, shift.moneda),
  },
  {
    key: 'counted',
    header: 'Contado',
    align: 'right',
    render: (shift) => centsToMoney(shift.efectivoContadoCentavos, shift.moneda),
  },
  { key: 'difference', header: 'Diferencia', align: 'right', render: renderCashDifference },
]

const NARROW_COLUMNS: Columns<CashShift> = [
  TILL_COLUMN,
  {
    key: 'sold',
    header: 'Ventas',
    align: 'right',
    render: (shift) => (
      <TwoLineCell
        secondLine={isShiftOpen(shift) ? <ShiftStatePill shift={shift} /> : <>Dif. {renderCashDifference(shift)}</>}
      >
        {formatAmountAndCountSold(shift)}
      </TwoLineCell>
    ),
  },
]

export function CashTab({ openShift, writes, editable }: { openShift?: CashShift; writes: Writes; editable: boolean }) {
  // Query the shifts here instead of taking them from the page. Mounting this tab refetches them, so that the expected
  // cash is up to date.
  const { data: shifts = [] } = useQuery(shiftsQuery)
  const [shownId, setShownId] = useState<string>()
  const shown = shifts.find(({ id }) => id === shownId)
  return (
    // Closing a shift removes the form that has the focus, so focus must move to an element nearby.
    <div ref={focusAncestorOnRemoval} className="flex flex-col gap-4 outline-none">
      {/* The key resets the forms when another shift opens. Cash that was counted for one shift must never close the
          next one. */}
      {openShift && <OpenShiftPanel key={openShift.id} shift={openShift} writes={writes} editable={editable} />}
      <TitledCard title="Historial de turnos">
        {shifts.length ? (
          <RecordTable
            label="Historial de turnos"
            rows={shifts}
            columns={COLUMNS}
            narrowColumns={NARROW_COLUMNS}
            narrowUnder={1100}
            onOpen={setShownId}
          />
        ) : (
          <EmptyState>Todavía no hay turnos registrados.</EmptyState>
        )}
      </TitledCard>
      {shown && <CashShiftDrawer shift={shown} onClose={() => setShownId(undefined)} />}
    </div>
  )
}
