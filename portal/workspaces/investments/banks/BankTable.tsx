/*
 * Breaks the investments down by bank, with active and matured positions, share and active value.
 * The rows come ready from the server data, and all amounts are written in the active currency. A
 * picked row goes to `onPick`, where the parent turns it into a bank filter.
 */
import type { NamedGroup } from '#core/api/analyticRecords.ts'
import type { InvestmentsWorkspaceData } from '#core/api/investmentRecords.ts'
import { formatMoney, formatNumber, MISSING } from '#locale/formatNumbers.ts'
import { BreakdownTable } from '#workspaces/shared/analytics/tables/BreakdownTable.tsx'
import { Platform } from '#workspaces/shared/analytics/tables/cells.tsx'
import { PortfolioShareBar } from '../PortfolioShareBar.tsx'
import { formatPortfolioShare, useInvestmentTexts } from './investmentLabels.ts'

/**
 * Keeps a small share visible as a bar. A share of 0.4 or a missing share gives a bar of 2, while
 * the text beside it is still made from the original share.
 */
const MIN_BAR_PERCENT = 2

type Props = { data: InvestmentsWorkspaceData; onPick: (bank: NamedGroup) => void }

export function BankTable({ data: { por_banco, moneda_activa: currency }, onPick }: Props) {
  const t = useInvestmentTexts()
  return (
    <BreakdownTable
      label={t('invest.tab_banco')}
      rows={por_banco}
      onPick={onPick}
      fitsFrom={750}
      empty={t('invest.no_banks')}
      columns={[
        {
          key: 'nombre',
          header: t('invest.bank'),
          render: ({ clave, nombre }) => <Platform code={clave} name={nombre} size={22} />,
        },
        { key: 'vigentes', header: t('invest.active_positions'), render: (bank) => formatNumber(bank.vigentes_n) },
        {
          key: 'vencidos',
          header: t('invest.state_vencidos'),
          // The count decides, not the amount: a bank without matured positions shows the
          // `MISSING` mark instead of a zero count and amount.
          render: ({ vencidos_n: n, vencido }) => (n > 0 ? `${n} · ${formatMoney(vencido, currency)}` : MISSING),
        },
        {
          key: 'parte',
          header: t('invest.share'),
          render: ({ nombre, pct_participacion: share }) => (
            <PortfolioShareBar
              label={nombre}
              percent={Math.max(MIN_BAR_PERCENT, share ?? 0)}
              text={formatPortfolioShare(share)}
            />
          ),
        },
        {
          key: 'vigente',
          header: t('invest.active_value'),
          main: true,
          render: ({ vigente }) => <span className="font-semibold">{formatMoney(vigente, currency)}</span>,
        },
      ]}
    />
  )
}
