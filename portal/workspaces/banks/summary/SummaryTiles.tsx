import { joinWithDots } from '#base/text.ts'
import type { BankCurrencyTotals, BanksData } from '#core/api/bankRecords.ts'
import { StatTile } from '#kit/page/StatTile.tsx'
import { ChartLineIcon, TrendDownIcon, WalletIcon } from '#locale/brivokUiIcons.ts'
import { formatCents, MISSING } from '#locale/formatNumbers.ts'
import {
  currencyLabel,
  formatAccountCount,
  formatBalance,
  formatPeriod,
  formatSignedBalance,
  formatUpdatedAt,
} from '../bankLabels.ts'

function BalanceDetail({ totals }: { totals: BankCurrencyTotals }) {
  const { saldo, saldoParcial, cuentasConSaldo, cuentas } = totals
  if (saldo != null) {
    const updatedAt = formatUpdatedAt(totals)
    return joinWithDots(updatedAt && `Act. ${updatedAt}`, formatAccountCount(cuentasConSaldo ?? cuentas))
  }
  if (saldoParcial == null || cuentasConSaldo == null) return 'Ver saldo en cada cuenta'
  return (
    <>
      Suma parcial de {cuentasConSaldo} de {cuentas} cuentas · <b className="font-semibold text-warn">Faltan saldos</b>
    </>
  )
}

export function SummaryTiles({ totals, period }: { totals: BankCurrencyTotals; period: BanksData['periodo'] }) {
  const { moneda, ingresos, egresos } = totals
  const balance = totals.saldo ?? totals.saldoParcial
  const net = ingresos - egresos
  return (
    <div className="grid @xl:grid-cols-3 @5xl:grid-cols-[1.45fr_1fr_1fr_1fr] grid-cols-2 @xl:gap-4 gap-3">
      <StatTile
        label="Saldo disponible"
        tone="violet"
        icon={WalletIcon}
        value={formatBalance(balance, moneda)}
        detail={<BalanceDetail totals={totals} />}
        className="@max-5xl:col-span-full"
        valueClassName={
          balance == null ? 'text-muted' : 'text-[length:clamp(20px,10.5cqi,32px)] leading-8 low:leading-8'
        }
      />
      <StatTile
        label="Ingresos del período"
        tone="green"
        icon={ChartLineIcon}
        value={formatCents(ingresos, moneda)}
        detail={joinWithDots(currencyLabel(moneda), formatPeriod(period, 'a'))}
      />
      <StatTile
        label="Egresos del período"
        tone="rose"
        icon={TrendDownIcon}
        value={formatCents(egresos, moneda)}
        detail={currencyLabel(moneda)}
      />
      <StatTile
        label="Flujo neto del período"
        tone={net < 0 ? 'red' : 'green'}
        value={formatSignedBalance(net, moneda, MISSING)}
        detail={net < 0 ? 'Déficit en el período' : 'Superávit en el período'}
        className="@max-xl:col-span-full"
      />
    </div>
  )
}
