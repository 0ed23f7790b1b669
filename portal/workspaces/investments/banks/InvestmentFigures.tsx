/*
 * Sums up the investments of one currency in cards that also serve as shortcuts. A click passes a
 * new tab to `change`, and the cards for active and matured positions set the state filter with
 * it, so that the list opened matches the figure clicked. Amounts and counts come from one
 * currency summary, while the bank named comes from `por_banco`.
 */
import { joinWithDots } from '#base/text.ts'
import type { InvestedCurrency, InvestmentsWorkspaceData } from '#core/api/investmentRecords.ts'
import { BuildingLibraryIcon, ClockIcon, WalletIcon } from '#locale/brivokUiIcons.ts'
import { formatDate, formatDateOrEmpty } from '#locale/formatDates.ts'
import { formatMoney, formatNumber } from '#locale/formatNumbers.ts'
import type { ChangeControls } from '#workspaces/shared/analytics/data/useControls.ts'
import { formatSignedPercent, gainOrLossStyle } from '#workspaces/shared/analytics/figures/changes.ts'
import { FigureCard, FigureCards } from '#workspaces/shared/analytics/figures/FigureCards.tsx'
import type { InvestmentControls } from './investmentControls.ts'
import { formatPortfolioShare, useInvestmentTexts } from './investmentLabels.ts'

type Props = { data: InvestmentsWorkspaceData; change: ChangeControls<InvestmentControls> }

export function InvestmentFigures({ data: { monedas, moneda_activa, por_banco }, change }: Props) {
  const t = useInvestmentTexts()
  // If the active currency has no summary, show the first one, labeled with its own currency.
  const summary: InvestedCurrency = monedas.find(({ moneda }) => moneda === moneda_activa) ??
    monedas[0] ?? { moneda: moneda_activa }
  // Format every amount with this `currency`, not with `moneda_activa`: the two differ when the
  // summary is a fallback. If `monedas` is empty, the summary holds nothing but the currency, and
  // the counts fall back to 0.
  const { moneda: currency, variacion_importe: changeAmount, variacion_desde: from, variacion_hasta: to } = summary
  const { tone, icon } = gainOrLossStyle(changeAmount)
  // Takes the first bank without comparing shares, so `por_banco` must arrive with the largest
  // bank first. If the list is empty, the card says that there are no banks.
  const [largestBank] = por_banco
  // A share of 0 is still written after the name. Only a missing share leaves out the parentheses.
  const largestBankShare =
    largestBank?.pct_participacion == null ? '' : ` (${formatPortfolioShare(largestBank.pct_participacion, 0)})`

  // A matured amount that is missing although `vencidos_n` is, say, 3 is passed on as null, so
  // that the card does not claim a total of zero. With a count of 0 or none, the total is 0. The
  // change card needs both dates before it shows a percentage and a period.
  return (
    <FigureCards>
      <FigureCard
        label={t('invest.portfolio_in', { currency })}
        icon={WalletIcon}
        iconTone="accent"
        value={formatMoney(summary.cartera_vigente, currency)}
        hint={joinWithDots(
          t('invest.active_count', { n: formatNumber(summary.vigentes_n ?? 0) }),
          formatDateOrEmpty(summary.ultima_fecha),
        )}
        onClick={() => change({ state: 'vigentes', tab: 'posiciones' })}
      />
      <FigureCard
        label={t('invest.banks')}
        icon={BuildingLibraryIcon}
        value={formatNumber(summary.bancos_n ?? 0)}
        hint={largestBank ? (largestBank.nombre || largestBank.clave) + largestBankShare : t('invest.no_banks')}
        onClick={() => change({ tab: 'banco' })}
      />
      <FigureCard
        label={t('invest.change')}
        icon={icon}
        tone={tone}
        value={`${tone === 'ok' ? '+' : ''}${formatMoney(changeAmount, currency)}`}
        hint={
          from && to
            ? joinWithDots(formatSignedPercent(summary.variacion_pct, 1), `${formatDate(from)} → ${formatDate(to)}`)
            : t('invest.no_series')
        }
        onClick={() => change({ tab: 'evolucion' })}
      />
      <FigureCard
        label={t('invest.matured_total')}
        icon={ClockIcon}
        value={formatMoney(summary.vencidos_importe ?? (summary.vencidos_n ? null : 0), currency)}
        hint={t('invest.matured_count', { n: formatNumber(summary.vencidos_n ?? 0) })}
        onClick={() => change({ state: 'vencidos', tab: 'posiciones' })}
      />
    </FigureCards>
  )
}
