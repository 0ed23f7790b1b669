import type { AccountSide, CurrentAccountsWorkspaceData } from '#core/api/currentAccountRecords.ts'
import { AlertsIcon, CheckCircleIcon, ClockIcon, CustomersIcon, UsersIcon } from '#locale/brivokUiIcons.ts'
import { formatMoney } from '#locale/formatNumbers.ts'
import type { Units } from '#locale/money.ts'
import { FigureCard, FigureCards } from '#workspaces/shared/analytics/figures/FigureCards.tsx'
import { useAccountTexts } from './accountTexts.ts'

/**
 * `side` must match `data`, not the selected tab. While another tab is loading, `data` still belongs to the previous
 * tab.
 */
export function AccountTotals({ data, side }: { data: CurrentAccountsWorkspaceData; side: AccountSide }) {
  const t = useAccountTexts()
  const totals = data.resumen
  const money = (amount: Units) => formatMoney(amount, data.moneda_activa)
  return (
    <FigureCards>
      <FigureCard
        label={t(`cc.total_${side}`)}
        icon={side === 'clientes' ? UsersIcon : CustomersIcon}
        value={money(totals.saldo_total)}
        hint={t(`cc.owing_${side}`, { n: totals.contrapartes_con_saldo, docs: totals.comprobantes_pendientes })}
      />
      <FigureCard
        label={t('cc.overdue')}
        icon={AlertsIcon}
        tone={totals.vencido_total > 0 ? 'bad' : undefined}
        iconTone="bad"
        value={money(totals.vencido_total)}
        hint={t('cc.late_count', { n: totals.contrapartes_vencidas })}
      />
      <FigureCard
        label={t('cc.upcoming')}
        icon={ClockIcon}
        value={money(totals.por_vencer_total)}
        hint={t('cc.in_term')}
      />
      <FigureCard
        label={t(`cc.paid_total_${side}`)}
        icon={CheckCircleIcon}
        tone="ok"
        value={money(totals.cobrado_total)}
        hint={t('cc.out_of', { amount: money(totals.facturado_total) })}
      />
    </FigureCards>
  )
}
