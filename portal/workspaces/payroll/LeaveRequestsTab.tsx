import { useQuery } from '@tanstack/react-query'
import { joinWithDots } from '#base/text.ts'
import { useCan } from '#core/access.ts'
import { Pill } from '#core/ui/Pill.tsx'
import { ScreenState } from '#kit/loading/ScreenState.tsx'
import { formatDate } from '#locale/formatDates.ts'
import { formatQuantity } from '../shared/figures.ts'
import { CellWithActions, createActionColumn, RecordTable, TwoLineCell } from '../shared/page/RecordTable.tsx'
import { TitledCard } from '../shared/page/TitledCard.tsx'
import type { Writes } from '../shared/page/useWrites.ts'
import { ApproveOrRejectButtons } from './ApproveOrRejectButtons.tsx'
import { LeaveRequestForm } from './LeaveRequestForm.tsx'
import { LEAVE_TYPES } from './labels.ts'
import { payrollApi } from './payrollApi.ts'
import { leaveRequestsQuery } from './queries.ts'
import type { LeaveRequest } from './records.ts'

const formatPeriod = ({ desde, hasta, dias }: LeaveRequest) =>
  `${formatDate(desde)} → ${formatDate(hasta)} (${formatQuantity(dias)}\u00a0d)`

const renderState = ({ estado }: LeaveRequest) => (
  <Pill tone={estado === 'aprobada' ? 'ok' : estado === 'rechazada' ? 'bad' : 'warn'}>{estado}</Pill>
)

function LeaveTable({ leaves, writes }: { leaves: LeaveRequest[]; writes: Writes }) {
  const can = useCan()
  const renderActions = (leave: LeaveRequest) => (
    <ApproveOrRejectButtons
      record={leave}
      writes={writes}
      onVerdict={(verdict) =>
        writes.run(`${verdict} ${leave.id}`, () => payrollApi.resolverLicencia(leave, verdict), 'Licencia actualizada.')
      }
    />
  )
  return (
    <RecordTable
      label="Licencias"
      rows={leaves}
      narrowUnder={1100}
      columns={[
        {
          key: 'name',
          header: 'Empleado',
          render: (row) => <span className="font-semibold">{row.empleadoNombre}</span>,
        },
        { key: 'type', header: 'Tipo', render: ({ tipo }) => LEAVE_TYPES[tipo] },
        { key: 'period', header: 'Período', tabular: true, render: formatPeriod },
        { key: 'state', header: 'Estado', render: renderState },
        ...createActionColumn(can('aprobar_datos'), renderActions),
      ]}
      narrowColumns={[
        {
          key: 'name',
          header: 'Empleado',
          render: (row) => (
            <TwoLineCell secondLine={joinWithDots(LEAVE_TYPES[row.tipo], formatPeriod(row))}>
              {row.empleadoNombre}
            </TwoLineCell>
          ),
        },
        {
          key: 'state',
          header: 'Estado',
          align: 'right',
          render: (row) => <CellWithActions actions={renderActions(row)}>{renderState(row)}</CellWithActions>,
        },
      ]}
    />
  )
}

export function LeaveRequestsTab({ writes }: { writes: Writes }) {
  const can = useCan()
  return (
    <>
      {can('editar_datos') && <LeaveRequestForm writes={writes} />}
      <TitledCard title="Licencias">
        <ScreenState query={useQuery(leaveRequestsQuery)} empty="Sin licencias registradas.">
          {(leaves) => <LeaveTable leaves={leaves} writes={writes} />}
        </ScreenState>
      </TitledCard>
    </>
  )
}
