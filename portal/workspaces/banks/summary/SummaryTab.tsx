import type { BankAccount, BankCurrencyTotals, BankMovement } from '#core/api/bankRecords.ts'
import { InfoCircleIcon } from '#locale/brivokUiIcons.ts'
import { formatMovementCount } from '../bankLabels.ts'
import { type BankReport, currencyOfCharges, filteredAccounts } from '../page/bankReport.ts'
import type { BanksTab } from '../page/useBanksPage.ts'
import { BalancesCard } from './BalancesCard.tsx'
import { ChargesPanel } from './ChargesPanel.tsx'
import { DailyFlowCard } from './DailyFlowCard.tsx'
import { RecentMovements } from './RecentMovements.tsx'
import { SummaryTiles } from './SummaryTiles.tsx'

type Props = {
  report: BankReport
  totals?: BankCurrencyTotals
  openTabAndFocus: (tab: BanksTab) => void
  select: (movement: BankMovement) => void
  openAccountMovements?: (account: BankAccount) => void
}

export function SummaryTab({ report, totals, openTabAndFocus, select, openAccountMovements }: Props) {
  if (!totals) return null
  return (
    <div className="flex flex-col gap-4">
      <SummaryTiles totals={totals} period={report.periodo} />
      {totals.sinImporte > 0 && (
        <p className="-my-1 flex gap-1.5 text-muted text-note">
          <InfoCircleIcon className="mt-0.5 size-3.5" />
          Hay {formatMovementCount(totals.sinImporte)} sin importe informado. Los totales incluyen únicamente los
          importes disponibles.
        </p>
      )}
      <div className="grid @4xl:grid-cols-[minmax(0,2fr)_minmax(25rem,1fr)] grid-cols-1 gap-4">
        <DailyFlowCard days={report.dias} totals={totals} />
        <BalancesCard
          accounts={filteredAccounts(report)}
          currency={totals.moneda}
          onShowAll={() => openTabAndFocus('cuentas')}
          onOpen={openAccountMovements}
        />
      </div>
      <ChargesPanel lines={report.impuestos ?? []} currency={currencyOfCharges(report)} />
      <RecentMovements report={report} onShowAll={() => openTabAndFocus('movimientos')} onOpen={select} />
    </div>
  )
}
