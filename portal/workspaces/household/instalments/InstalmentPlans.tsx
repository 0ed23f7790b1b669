/*
 * Lists the instalment plans of the displayed month in a table, or a hint on how to register one
 * when there are none. The small cell renderers are shared by a wide and a narrow set of columns,
 * and `RecordTable` receives both, so a change to a renderer shows in both layouts.
 */
import { joinFacts } from '#base/text.ts'
import type { PersonalInstallmentPlan as Plan } from '#core/api/personalFinanceRecords.ts'
import { Pill } from '#core/ui/Pill.tsx'
import { EmptyState } from '#kit/loading/ScreenState.tsx'
import type { Columns } from '#kit/table/columns.ts'
import { MISSING } from '#locale/formatNumbers.ts'
import { RecordTable, TwoLineCell } from '#workspaces/shared/page/RecordTable.tsx'
import { TitledCard } from '#workspaces/shared/page/TitledCard.tsx'
import { money, monthTitle } from '../householdLabels.ts'
import type { ViewProps } from '../useHousehold.ts'

const purchase = ({ title, category, lastInstallmentMonth }: Plan) => (
  <TwoLineCell secondLine={`${category} · Fin: ${lastInstallmentMonth}`}>
    <span className="wrap-anywhere font-medium">{title}</span>
  </TwoLineCell>
)
const progress = (plan: Plan) => `${plan.currentInstallment} / ${plan.installmentsTotal}`
const share = (plan: Plan) => <b className="figures font-semibold">{money(plan.installmentCents, plan.currency)}</b>
const remaining = (plan: Plan) => money(plan.remainingCents, plan.currency)

/**
 * A plan with an empty card name shows `MISSING` here, so the cell is not left blank.
 */
const COLUMNS: Columns<Plan> = [
  { key: 'title', header: 'Compra', render: purchase },
  { key: 'card', header: 'Tarjeta', render: ({ cardName }) => cardName || MISSING },
  { key: 'progress', header: 'Cuota', render: (plan) => <Pill>{progress(plan)}</Pill> },
  { key: 'share', header: 'Cuota mes', align: 'right', render: share },
  { key: 'remaining', header: 'Saldo futuro', align: 'right', render: remaining },
]

/**
 * Two columns carry the facts of the five wide ones: each cell stacks what would otherwise need a
 * column of its own.
 */
const NARROW_COLUMNS: Columns<Plan> = [
  {
    key: 'title',
    header: 'Compra',
    // `purchase` already returns a two-line cell, so nesting it gives three lines: the title, the
    // category with the final month, then the progress and card, such as «Cuota 3 / 12».
    render: (plan) => (
      <TwoLineCell secondLine={joinFacts(`Cuota ${progress(plan)}`, plan.cardName)}>{purchase(plan)}</TwoLineCell>
    ),
  },
  {
    key: 'share',
    header: <TwoLineCell secondLine="Saldo futuro">Cuota mes</TwoLineCell>,
    align: 'right',
    // The month's instalment stays on top and the future balance goes below it, in the same order
    // as the two-line header.
    render: (plan) => <TwoLineCell secondLine={remaining(plan)}>{share(plan)}</TwoLineCell>,
  },
]

export const InstalmentPlans = ({ data: { installmentPlans, mes } }: ViewProps) => (
  <TitledCard
    title="Planes en cuotas activos"
    description={`Detalle de cuotas vigentes en ${monthTitle(mes)}`}
    className="self-stretch"
  >
    {installmentPlans.length ? (
      <RecordTable label="Planes en cuotas" rows={installmentPlans} columns={COLUMNS} narrowColumns={NARROW_COLUMNS} />
    ) : (
      <EmptyState>
        {`No hay compras en cuotas activas para ${monthTitle(mes)}. Registrá un gasto con medio «Crédito» y cuotas > 1.`}
      </EmptyState>
    )}
  </TitledCard>
)
