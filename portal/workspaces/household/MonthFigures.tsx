import { StatTile } from '#kit/page/StatTile.tsx'
import { CheckIcon, ClockIcon, CreditCardIcon, WalletIcon } from '#locale/brivokUiIcons.ts'
import { formatNumber } from '#locale/formatNumbers.ts'
import { FigureCards } from '#workspaces/shared/analytics/figures/FigureCards.tsx'
import { pluralize } from '#workspaces/shared/pluralize.ts'
import { formatAmount, formatMonthTitle } from './householdLabels.ts'
import type { ViewProps } from './useHouseholdData.ts'

export function MonthFigures({ data: { kpis, mes, moneda, movements, installmentPlans } }: ViewProps) {
  const { incomeCents, balanceCents, savingsRatePct, subscriptionsMonthlyCents } = kpis
  const expenses = movements.filter(({ kind }) => kind === 'expense').length
  return (
    <FigureCards>
      <StatTile
        label={`Ingresos · ${moneda}`}
        value={formatAmount(incomeCents, moneda)}
        detail={formatMonthTitle(mes)}
        tone={incomeCents > 0 ? 'green' : 'neutral'}
        icon={WalletIcon}
      />
      <StatTile
        label={<span className="max-sm:tracking-tight">{`Gastos del mes · ${moneda}`}</span>}
        value={formatAmount(kpis.expenseCents, moneda)}
        detail={pluralize(expenses, 'movimiento', 'movimientos y cuotas')}
        icon={CreditCardIcon}
      />
      <StatTile
        label="Balance / Ahorro"
        value={formatAmount(balanceCents, moneda)}
        detail={savingsRatePct == null ? 'Ingresos menos gastos' : `${formatNumber(savingsRatePct, 1)}% de ahorro`}
        tone={balanceCents > 0 ? 'green' : balanceCents < 0 ? 'amber' : 'neutral'}
        icon={CheckIcon}
      />
      <StatTile
        label="Tarjetas y fijos"
        value={formatAmount(kpis.cardMonthCents, moneda)}
        detail={
          subscriptionsMonthlyCents > 0
            ? `Fijos est.: ${formatAmount(subscriptionsMonthlyCents, moneda)}/mes`
            : pluralize(installmentPlans.length, 'plan en cuotas activo', 'planes en cuotas activos')
        }
        icon={ClockIcon}
      />
    </FigureCards>
  )
}
