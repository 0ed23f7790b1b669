import { asNumber } from '#base/values.ts'
import { StatTile } from '#kit/page/StatTile.tsx'
import { ClockIcon, ConfirmIcon, WalletIcon } from '#locale/brivokUiIcons.ts'
import { centsToMoney, formatQuantity } from '../shared/figures.ts'
import type { PurchaseOrder, Supplier } from './records.ts'

const ACTIVE_STATES = ['borrador', 'enviada', 'recibida_parcial']

export function PurchasesTiles({ orders, suppliers }: { orders?: PurchaseOrder[]; suppliers?: Supplier[] }) {
  /** Returns what the company owes to all suppliers, or undefined if the balance of any supplier is missing. */
  const totalOwed = (balance: 'saldoArsCentavos' | 'saldoUsdCentavos') =>
    asNumber(suppliers?.reduce((sum, supplier) => sum + (asNumber(supplier[balance]) ?? Number.NaN), 0))
  const [pesos, dollars] = [totalOwed('saldoArsCentavos'), totalOwed('saldoUsdCentavos')]

  return (
    <>
      <StatTile
        label="Órdenes activas"
        value={formatQuantity(orders?.filter(({ estado }) => ACTIVE_STATES.includes(estado)).length)}
        detail={orders && `${formatQuantity(orders.length)} totales`}
        tone="violet"
        icon={ClockIcon}
      />
      <StatTile
        label="Saldo proveedores ARS"
        value={centsToMoney(pesos, 'ARS')}
        detail="Cuenta corriente en pesos"
        tone={pesos === undefined ? 'neutral' : pesos > 0 ? 'amber' : 'green'}
        icon={WalletIcon}
      />
      <StatTile
        label="Saldo proveedores USD"
        value={centsToMoney(dollars, 'USD')}
        detail="Cuenta corriente en dólares"
        tone={dollars && dollars > 0 ? 'amber' : 'neutral'}
        icon={WalletIcon}
      />
      <StatTile
        label="Proveedores"
        value={formatQuantity(suppliers?.length)}
        detail="Registrados en la empresa"
        tone="blue"
        icon={ConfirmIcon}
      />
    </>
  )
}
