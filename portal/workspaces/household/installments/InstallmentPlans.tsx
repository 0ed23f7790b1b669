/*
 * Lists the month's instalment plans in a table, or a hint on how to create one if there are none.
 * The table receives two sets of columns, a full one and a narrow one, and both use the same
 * render functions, so an amount or a progress looks the same in either.
 */
import { joinWithDots } from '#base/text.ts'
import type { PersonalInstallmentPlan as Plan } from '#core/api/personalFinanceRecords.ts'
import { Pill } from '#core/ui/Pill.tsx'
import { EmptyState } from '#kit/loading/ScreenState.tsx'
import type { Columns } from '#kit/table/columns.ts'
import { MISSING } from '#locale/formatNumbers.ts'
import { RecordTable, TwoLineCell } from '#workspaces/shared/page/RecordTable.tsx'
import { TitledCard } from '#workspaces/shared/page/TitledCard.tsx'
import { formatAmount, formatMonthTitle } from '../householdLabels.ts'
import type { ViewProps } from '../useHouseholdData.ts'

const renderPurchase = ({ title, category, lastInstallmentMonth }: Plan) => (
  <TwoLineCell secondLine={`${category} · Fin: ${lastInstallmentMonth}`}>
    <span className="wrap-anywhere font-medium">{title}</span>
  </TwoLineCell>
)
/**
 * The third of six instalments gives "3 / 6".
 */
const formatInstallmentProgress = (plan: Plan) => `${plan.currentInstallment} / ${plan.installmentsTotal}`
const renderInstallment = (plan: Plan) => (
  <b className="figures font-semibold">{formatAmount(plan.installmentCents, plan.currency)}</b>
)
const formatRemainingAmount = (plan: Plan) => formatAmount(plan.remainingCents, plan.currency)

/**
 * An empty card name is shown as `MISSING`, so the cell is not left blank.
 */
const COLUMNS: Columns<Plan> = [
  { key: 'title', header: 'Compra', render: renderPurchase },
  { key: 'card', header: 'Tarjeta', render: ({ cardName }) => cardName || MISSING },
  { key: 'progress', header: 'Cuota', render: (plan) => <Pill>{formatInstallmentProgress(plan)}</Pill> },
  { key: 'share', header: 'Cuota mes', align: 'right', render: renderInstallment },
  { key: 'remaining', header: 'Saldo futuro', align: 'right', render: formatRemainingAmount },
]

/**
 * Folds the five columns into two without dropping a value: card and progress move under the
 * purchase, and the remaining amount under the monthly one. A column added to `COLUMNS` needs a
 * place here too.
 */
const NARROW_COLUMNS: Columns<Plan> = [
  {
    key: 'title',
    header: 'Compra',
    // `renderPurchase` already returns two lines, so nesting it gives three: the title, then the
    // category with the final month, then the progress with the card.
    render: (plan) => (
      <TwoLineCell secondLine={joinWithDots(`Cuota ${formatInstallmentProgress(plan)}`, plan.cardName)}>
        {renderPurchase(plan)}
      </TwoLineCell>
    ),
  },
  {
    key: 'share',
    header: <TwoLineCell secondLine="Saldo futuro">Cuota mes</TwoLineCell>,
    align: 'right',
    render: (plan) => <TwoLineCell secondLine={formatRemainingAmount(plan)}>{renderInstallment(plan)}</TwoLineCell>,
  },
]

/**
 * The plans are shown as received, without filtering by month here; `mes` only appears in the
 * texts.
 */
export const InstallmentPlans = ({ data: { installmentPlans, mes } }: ViewProps) => (
  <TitledCard
    title="Planes en cuotas activos"
    description={`Detalle de cuotas vigentes en ${formatMonthTitle(mes)}`}
    className="self-stretch"
  >
    {installmentPlans.length ? (
      <RecordTable label="Planes en cuotas" rows={installmentPlans} columns={COLUMNS} narrowColumns={NARROW_COLUMNS} />
    ) : (
      <EmptyState>
        {`No hay compras en cuotas activas para ${formatMonthTitle(mes)}. Registrá un gasto con medio «Crédito» y cuotas > 1.`}
      </EmptyState>
    )}
  </TitledCard>
)
