/*
 * Draws the two mix cards of the overview, each with a split bar above the same figures in text.
 * The tiers card also acts as a filter: a click reports the tier, or undefined to clear it,
 * through onPick, and the parent holds the choice. The cost card just displays the parts it is
 * given. Shares and colors come from shares.ts, so a bar segment and its dot match.
 */
import type { NamedGroup } from '#core/api/analyticRecords.ts'
import type { InstallmentTierRow } from '#core/api/promotionRecords.ts'
import { CloseIcon, CollectionsIcon, InstallmentsIcon } from '#locale/brivokUiIcons.ts'
import { formatMoney, formatPercent } from '#locale/formatNumbers.ts'
import { ChartCard } from '#workspaces/shared/analytics/figures/ChartCard.tsx'
import { SplitBar } from '#workspaces/shared/analytics/figures/SplitBar.tsx'
import { usePromotionsTexts } from '../promotionsTexts.ts'
import { addSharesToTiers, type calculateCostShares } from '../shares.ts'

/**
 * The color is a background class, not a CSS color. Browsers tend to drop backgrounds when
 * printing, which print-color-adjust prevents.
 */
const ColorDot = ({ color }: { color: string }) => (
  <span className={`size-2 shrink-0 rounded-full [print-color-adjust:exact] ${color}`} />
)

type Props = {
  tiers: InstallmentTierRow[]
  seesCosts: boolean
  picked: NamedGroup | undefined
  onPick: (tier: NamedGroup | undefined) => void
}

/** Shows the groups of installment plans as a bar and as tiles. Both toggle the same filter. */
export function InstallmentTiersCard({ tiers, seesCosts, picked, onPick }: Props) {
  const t = usePromotionsTexts()
  // Bar segments and tiles receive the same choice object, so they cannot disagree about what is
  // pressed. With tier 2_3 picked, a click on it sends undefined and clears the filter, while a
  // click on another tier replaces it.
  const tiersWithChoice = addSharesToTiers(tiers).map((tier) => {
    const pressed = tier.clave === picked?.clave
    const onClick = () => onPick(pressed ? undefined : { clave: tier.clave, nombre: tier.etiqueta })
    return { ...tier, choice: { pressed, onClick } }
  })
  const parts = tiersWithChoice.map(({ etiqueta, bruto, share, color, choice }) => ({
    tip: `${etiqueta}: ${formatMoney(bruto)} (${formatPercent(share, 1)})`,
    width: share,
    color,
    choice,
  }))
  // Depends on picked alone, not on a pressed tile. filtersForPlan can set a key such as "3" for a
  // plan with 3 installments, which matches no tier like 2_3; then no tile is pressed, and this
  // button is the way to clear the filter here.
  const clearButton = picked && (
    <button
      type="button"
      onClick={() => onPick(undefined)}
      className="touch-target flex h-5 shrink-0 items-center gap-1 self-start text-accent text-compact hover:underline print:hidden"
    >
      <CloseIcon className="size-3.5" />
      {t('promo.all_tiers')}
    </button>
  )

  // The rate needs both the permission and a value: a tier without sales can have a null rate, and
  // a rate of 0 is still shown.
  return (
    <ChartCard icon={InstallmentsIcon} title={t('promo.tiers')} aside={clearButton} className="@4xl:col-span-2">
      <SplitBar parts={parts} />
      <div className="flex flex-wrap gap-2">
        {tiersWithChoice.map(({ clave, etiqueta, bruto, share, alicuota_efectiva: rate, color, choice }) => (
          <button
            key={clave}
            type="button"
            aria-pressed={choice.pressed}
            onClick={choice.onClick}
            className="grid grow basis-24 content-start gap-0.5 rounded-control border px-2.5 py-2 text-left text-caption text-muted tabular-nums transition-colors not-aria-pressed:hover:bg-hover aria-pressed:border-accent aria-pressed:bg-accent-soft aria-pressed:text-accent"
          >
            <span className="flex items-center gap-1.5">
              <ColorDot color={color} /> {etiqueta}
            </span>
            <span className="figures font-semibold text-compact text-ink">{formatMoney(bruto)}</span>
            <span className="flex justify-between gap-2">
              <span>{formatPercent(share, 0)}</span>{' '}
              {seesCosts && rate != null && <span title={t('promo.rate')}>{formatPercent(rate, 1)}</span>}
            </span>
          </button>
        ))}
      </div>
    </ChartCard>
  )
}

/**
 * Expects parts that calculateCostShares has already filtered by permission and reduced to amounts
 * above 0. That is why formatMoney is enough here and no sign has to be removed.
 */
export function CostStructureCard({ parts }: { parts: ReturnType<typeof calculateCostShares> }) {
  const t = usePromotionsTexts()
  // The text key is built from the part's id, so a new id in calculateCostShares also needs its
  // own promo.part_ text.
  const named = parts.map((part) => ({ ...part, label: t(`promo.part_${part.id}`), money: formatMoney(part.amount) }))
  return (
    <ChartCard icon={CollectionsIcon} title={t('promo.structure')}>
      <SplitBar
        parts={named.map(({ label, money, share, color }) => ({ tip: `${label}: ${money}`, width: share, color }))}
      />
      <ul className="grid grid-cols-1 gap-1.5 text-compact">
        {named.map(({ id, label, money, share, color }) => (
          <li key={id} className="flex items-center gap-2">
            <ColorDot color={color} />
            <span className="min-w-0 flex-1">{label}</span>
            <span className="figures font-semibold">{money}</span>
            <span className="figures min-w-9 text-right text-caption text-muted">{formatPercent(share, 0)}</span>
          </li>
        ))}
      </ul>
    </ChartCard>
  )
}
