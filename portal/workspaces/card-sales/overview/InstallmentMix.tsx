import type { NamedGroup } from '#core/api/analyticRecords.ts'
import { InstallmentsIcon } from '#locale/brivokUiIcons.ts'
import { formatMoney, formatNumber, formatPercent } from '#locale/formatNumbers.ts'
import { ChartCard } from '#workspaces/shared/analytics/figures/ChartCard.tsx'
import { SplitBar } from '#workspaces/shared/analytics/figures/SplitBar.tsx'
import { useSalesTexts } from '../salesTexts.ts'
import type { Tier } from './installmentTiers.ts'

export function InstallmentMix({ tiers, onPick }: { tiers: Tier[]; onPick: (plan: NamedGroup) => void }) {
  const t = useSalesTexts()
  const parts = tiers.map(({ label, share, color }) => ({
    tip: `${label}: ${formatPercent(share, 1)}`,
    width: Math.max(share, 1),
    color,
  }))
  return (
    <ChartCard
      icon={InstallmentsIcon}
      title={t('sales.mix')}
      description={t('sales.mix_hint')}
      className="@3xl:col-span-5 @6xl:col-span-4"
    >
      <SplitBar parts={parts} />
      <div className="-mx-2 -mb-1.5 grid grid-cols-1 content-start">
        {tiers.map(({ label, color, operations, ticket, share, drill }) => (
          <button
            key={label}
            type="button"
            onClick={() => onPick(drill)}
            className="flex min-h-7 pointer-coarse:min-h-11 items-center gap-2 rounded-compact px-2 text-left text-compact tabular-nums transition-colors hover:bg-hover"
          >
            <span className={`size-2 shrink-0 rounded-full [print-color-adjust:exact] ${color}`} />
            <span className="min-w-0 flex-1">
              {label} <span className="text-caption text-muted">({formatNumber(operations)})</span>
            </span>
            <span title={t('sales.ticket')} className="figures text-caption text-muted">
              {formatMoney(ticket)}
            </span>
            <span className="figures min-w-12 text-right font-semibold">{formatPercent(share, 1)}</span>
          </button>
        ))}
      </div>
    </ChartCard>
  )
}
