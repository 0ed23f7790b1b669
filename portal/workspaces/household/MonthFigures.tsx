import { StatTile } from '#kit/page/StatTile.tsx'
import { CheckIcon, ClockIcon, CreditCardIcon, WalletIcon } from '#locale/brivokUiIcons.ts'
import { formatNumber } from '#locale/formatNumbers.ts'
import { FigureCards } from '#workspaces/shared/analytics/figures/FigureCards.tsx'
import { pluralize } from '#workspaces/shared/pluralize.ts'
import { money, monthTitle } from './householdLabels.ts'
import type { ViewProps } from './useHousehold.ts'

export function MonthFigures({ data: { kpis, mes, moneda, movements, installmentPlans } }: ViewProps) {
  const { incomeCents, balanceCents, savingsRatePct, subscriptionsMonthlyCents } = kpis
  const expenses = movements.filter(({ kind }) => kind === 'expense').length
  return (
    <FigureCards>
      <StatTile
        label={`Ingresos · ${moneda}`}
        value={money(incomeCents, moneda)}
        detail={monthTitle(mes)}
        tone={incomeCents > 0 ? 'green' : 'neutral'}
        icon={WalletIcon}
      />
      <StatTile
        label={<span className="max-sm:tracking-tight">{`Gastos del mes · ${moneda}`}</span>}
        value={money(kpis.expenseCents, moneda)}
        detail={pluralize(expenses, 'movimiento', 'movimientos y cuotas')}
        icon={CreditCardIcon}
      />
      <StatTile
        label="Balance / Ahorro"
        value={money(balanceCents, moneda)}
        detail={savingsRatePct == null ? 'Ingresos menos gastos' : `${formatNumber(savingsRatePct, 1)}% de ahorro`}
        tone={balanceCents > 0 ? 'green' : balanceCents < 0 ? 'amber' : 'neutral'}
        icon={CheckIcon}
      />
      <StatTile
        label="Tarjetas y fijos"
        value={money(kpis.cardMonthCents, moneda)}
        detail={
          subscriptionsMonthlyCents > 0
            ? `Fijos est.: ${money(subscriptionsMonthlyCents, moneda)}/mes`
            : pluralize(installmentPlans.length, 'plan en cuotas activo', 'planes en cuotas activos')
        }
        icon={ClockIcon}
      />
    </FigureCards>
  )
}
