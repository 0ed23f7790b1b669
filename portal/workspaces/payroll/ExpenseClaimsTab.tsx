import { useQuery } from '@tanstack/react-query'
import { joinWithDots } from '#base/text.ts'
import { useCan } from '#core/access.ts'
import { ScreenState } from '#kit/loading/ScreenState.tsx'
import { formatDate } from '#locale/formatDates.ts'
import { centsToMoney } from '../shared/figures.ts'
import { WriteButton } from '../shared/forms/WriteButton.tsx'
import { CellWithActions, createActionColumn, RecordTable, TwoLineCell } from '../shared/page/RecordTable.tsx'
import { TitledCard } from '../shared/page/TitledCard.tsx'
import type { Writes } from '../shared/page/useWrites.ts'
import { ApproveOrRejectButtons } from './ApproveOrRejectButtons.tsx'
import { ExpenseClaimForm } from './ExpenseClaimForm.tsx'
import { EXPENSE_CATEGORIES, EXPENSE_STATES } from './labels.ts'
import { payrollApi } from './payrollApi.ts'
import { expenseClaimsQuery } from './queries.ts'
import type { ExpenseClaim, Verdict } from './records.ts'
import { StatePill } from './StatePill.tsx'

const formatCategoryAndReceipt = ({ categoria, comprobante }: ExpenseClaim) =>
  joinWithDots(EXPENSE_CATEGORIES[categoria], comprobante)
const formatAmount = ({ montoCentavos, moneda }: ExpenseClaim) => centsToMoney(montoCentavos, moneda)
const renderState = ({ estado }: ExpenseClaim) => <StatePill state={EXPENSE_STATES[estado]} />

function ClaimActions({ claim, writes }: { claim: ExpenseClaim; writes: Writes }) {
  const can = useCan()
  const resolve = (action: Verdict | 'reembolsar') =>
    writes.run(
      `${action} ${claim.id}`,
      () => payrollApi.resolverGasto(claim, action),
      'Rendición de gasto actualizada.',
    )
  if (claim.estado !== 'aprobada' || !can('editar_datos'))
    return <ApproveOrRejectButtons record={claim} writes={writes} onVerdict={resolve} />
  return (
    <WriteButton
      compact
      disappears
      writes={writes}
      name={`reembolsar ${claim.id}`}
      aria-label={`Marcar reembolsado: ${claim.empleadoNombre}`}
      className="text-accent md:-my-1 print:hidden"
      onClick={() => resolve('reembolsar')}
    >
      Marcar reembolsado
    </WriteButton>
  )
}

function ClaimTable({ claims, writes }: { claims: ExpenseClaim[]; writes: Writes }) {
  const can = useCan()
  const renderActions = (claim: ExpenseClaim) => <ClaimActions claim={claim} writes={writes} />
  return (
    <RecordTable
      label="Rendiciones de gastos"
      rows={claims}
      narrowUnder={1200}
      columns={[
        { key: 'date', header: 'Fecha', tabular: true, render: ({ fecha }) => formatDate(fecha) },
        {
          key: 'name',
          header: 'Persona',
          render: (row) => <span className="font-semibold">{row.empleadoNombre}</span>,
        },
        { key: 'subject', header: 'Categoría / Ticket', render: formatCategoryAndReceipt },
        { key: 'amount', header: 'Importe', align: 'right', render: formatAmount },
        { key: 'state', header: 'Estado', render: renderState },
        ...createActionColumn(can('aprobar_datos') || can('editar_datos'), renderActions),
      ]}
      narrowColumns={[
        {
          key: 'name',
          header: 'Persona',
          render: (row) => (
            <TwoLineCell secondLine={joinWithDots(formatDate(row.fecha), formatCategoryAndReceipt(row))}>
              {row.empleadoNombre} {renderState(row)}
            </TwoLineCell>
          ),
        },
        {
          key: 'amount',
          header: 'Importe',
          align: 'right',
          render: (row) => <CellWithActions actions={renderActions(row)}>{formatAmount(row)}</CellWithActions>,
        },
      ]}
    />
  )
}

export function ExpenseClaimsTab({ writes }: { writes: Writes }) {
  const can = useCan()
  return (
    <>
      {can('editar_datos') && <ExpenseClaimForm writes={writes} />}
      <TitledCard title="Rendiciones de gastos">
        <ScreenState query={useQuery(expenseClaimsQuery)} empty="Sin rendiciones de gastos cargadas.">
          {(claims) => <ClaimTable claims={claims} writes={writes} />}
        </ScreenState>
      </TitledCard>
    </>
  )
}
