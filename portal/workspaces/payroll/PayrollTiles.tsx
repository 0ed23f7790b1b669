import { asNumber } from '#base/values.ts'
import { StatTile } from '#kit/page/StatTile.tsx'
import { CalendarDaysIcon, DocumentTextIcon, UsersIcon, WalletIcon } from '#locale/brivokUiIcons.ts'
import { centsToMoney, formatQuantity } from '../shared/figures.ts'
import { pluralize } from '../shared/pluralize.ts'
import type { PayrollEmployee } from './records.ts'

type Props = { employees?: PayrollEmployee[]; runs?: number; claims?: number; pendingClaims?: number }

export function PayrollTiles({ employees, runs, claims, pendingClaims }: Props) {
  // If a salary is missing, the total is unknown (NaN).
  const pesos = employees
    ?.filter(({ moneda }) => moneda === 'ARS')
    .reduce((sum, { sueldoBasicoCentavos }) => sum + (asNumber(sueldoBasicoCentavos) ?? Number.NaN), 0)

  return (
    <>
      <StatTile
        label="Empleados activos"
        value={formatQuantity(employees?.length)}
        detail="Legajos vigentes"
        tone="blue"
        icon={UsersIcon}
      />
      <StatTile
        label="Nómina básica ARS"
        value={centsToMoney(asNumber(pesos), 'ARS')}
        detail="Suma de básicos en pesos"
        tone="violet"
        icon={WalletIcon}
      />
      <StatTile
        label="Liquidaciones"
        value={formatQuantity(runs)}
        detail="Períodos generados"
        tone="green"
        icon={DocumentTextIcon}
      />
      <StatTile
        label="Gastos por aprobar"
        value={formatQuantity(pendingClaims)}
        detail={claims !== undefined && pluralize(claims, 'rendición en total', 'rendiciones totales')}
        tone={pendingClaims === undefined ? 'neutral' : pendingClaims > 0 ? 'amber' : 'green'}
        icon={CalendarDaysIcon}
      />
    </>
  )
}
