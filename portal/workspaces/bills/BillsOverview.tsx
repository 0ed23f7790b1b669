import { joinWithDots } from '#base/text.ts'
import type { Figure } from '#core/api/analyticRecords.ts'
import type { BillCurrencySummary, BillStatus, InvoicesWorkspaceData } from '#core/api/billRecords.ts'
import { Pill } from '#core/ui/Pill.tsx'
import { AlertsIcon, CheckCircleIcon, ClockIcon, InboxIcon } from '#locale/brivokUiIcons.ts'
import { formatMoney, formatNumber } from '#locale/formatNumbers.ts'
import type { ChangeControls } from '#workspaces/shared/analytics/data/useControls.ts'
import { AlertStrip } from '#workspaces/shared/analytics/figures/AlertStrip.tsx'
import { FigureCard, FigureCards } from '#workspaces/shared/analytics/figures/FigureCards.tsx'
import { activeCurrency, type BillsControls } from './billsControls.ts'
import { useBillsTexts } from './billsTexts.ts'

const ALERT_STATUSES: BillStatus[] = ['vencidas', 'por_vencer', 'sin_vencimiento', 'sin_importe']

/** Returns whether any bill is overdue. If the server has left out their number, an overdue amount is enough. */
const hasOverdueBills = ({ vencidas_n, vencidas }: Partial<BillCurrencySummary>) => (vencidas_n ?? vencidas ?? 0) > 0

type Props = { data: InvoicesWorkspaceData; changeAndScroll: ChangeControls<BillsControls> }

function BillsFigures({ data, changeAndScroll }: Props) {
  const t = useBillsTexts()
  const active = activeCurrency(data)
  const summary: Partial<BillCurrencySummary> =
    data.monedas.find(({ moneda }) => moneda === active) ?? data.monedas[0] ?? {}
  // If the active currency has no figures, show those of the first currency in the list.
  const { moneda: currency = active, pendiente_n: unpaid, facturado_n: billed, pagadas: paid } = summary
  const [overdue, dueSoon] = [summary.vencidas_n ?? 0, summary.por_vencer_7d_n ?? 0]

  const money = (amount: Figure | undefined) => formatMoney(amount, currency)
  /** Formats a total: 0 if there are no bills, or a dash if the amounts of the bills are unknown. */
  const formatTotal = (amount: Figure | undefined, count: number) => money(amount ?? (count ? null : 0))
  const showBillsWith = (status: BillStatus) => () => changeAndScroll({ status, view: 'facturas' })
  const isOverdue = hasOverdueBills(summary)
  // Show green only if no bill is overdue in any currency, although this card counts the bills of just one currency.
  const isUpToDate = !data.monedas.some(hasOverdueBills)
  const lateness = isOverdue ? 'bad' : isUpToDate ? 'ok' : undefined

  return (
    <FigureCards>
      <FigureCard
        label={t('bills.unpaid')}
        icon={InboxIcon}
        iconTone="warn"
        value={money(summary.pendiente)}
        side={unpaid != null && t('bills.unpaid_count', { n: formatNumber(unpaid) })}
        hint={t('bills.unpaid_hint', { currency })}
        onClick={showBillsWith('impagas')}
      />
      <FigureCard
        label={t('bills.overdue')}
        icon={AlertsIcon}
        tone={lateness}
        value={formatTotal(summary.vencidas, overdue)}
        badge={
          summary.vencidas_n != null && (
            <Pill tone={lateness}>{t('bills.overdue_count', { n: formatNumber(overdue) })}</Pill>
          )
        }
        hint={isOverdue ? t('bills.overdue_hint') : isUpToDate && t('bills.up_to_date')}
        onClick={showBillsWith('vencidas')}
      />
      <FigureCard
        label={t('bills.due_soon')}
        icon={ClockIcon}
        iconTone="accent"
        value={formatTotal(summary.por_vencer_7d, dueSoon)}
        badge={summary.por_vencer_7d_n != null && <Pill tone="accent">{formatNumber(dueSoon)}</Pill>}
        hint={t('bills.due_soon_hint')}
        onClick={showBillsWith('por_vencer')}
      />
      <FigureCard
        label={t('bills.period')}
        icon={CheckCircleIcon}
        iconTone="ok"
        value={money(summary.facturado)}
        side={billed != null && t('bills.period_count', { n: formatNumber(billed) })}
        hint={
          paid == null
            ? t('bills.period_hint')
            : t('bills.period_paid', { amount: money(paid), n: formatNumber(summary.pagadas_n ?? 0) })
        }
        onClick={showBillsWith('pagadas')}
      />
    </FigureCards>
  )
}

export function BillsOverview({ data, changeAndScroll }: Props) {
  return (
    <>
      <BillsFigures data={data} changeAndScroll={changeAndScroll} />
      <AlertStrip
        alerts={data.alertas}
        seriousIcon={AlertsIcon}
        figureOf={({ cantidad, importe, moneda }) =>
          joinWithDots(formatNumber(cantidad), moneda && formatMoney(importe, moneda, ''))
        }
        actionOf={({ tipo }) => {
          const status = ALERT_STATUSES.find((each) => each === tipo)
          return () => changeAndScroll({ view: 'facturas', ...(status && { status }) })
        }}
      />
    </>
  )
}
