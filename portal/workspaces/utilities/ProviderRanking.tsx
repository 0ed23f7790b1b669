/*
 * Shows the utility providers from the largest total to the smallest, each with its share and a
 * bar, and lets the user filter by one of them. The choice is not stored here: the parent passes
 * `chosen`, and a click reports a provider's key, or an empty string for no filter. The amounts
 * shown keep their sign, while the shares are based on positive totals only.
 */
import type { UtilityProviderTotals } from '#core/api/billRecords.ts'
import { ActionButton } from '#core/ui/Button.tsx'
import { formatMoney } from '#locale/formatNumbers.ts'
import { percentOf, totalOf } from '../shared/analytics/figures/arithmetic.ts'
import { Platform } from '../shared/analytics/tables/cells.tsx'
import { TwoLineCell } from '../shared/page/RecordTable.tsx'
import { TitledCard } from '../shared/page/TitledCard.tsx'
import { formatBillCount, formatProviderCount, useUtilitiesTexts } from './utilityLabels.tsx'

/** The minimum length of a bar in percent, so that it is visible. */
const MIN_BAR_PERCENT = 4

/**
 * Sorts the providers by total, largest first, and adds their shares. A credit balance counts as 0, so that it does not
 * increase the shares of the others.
 */
function rankProviders(providers: UtilityProviderTotals[]) {
  // For totals of -50, 2 and 98, the sum is 100 and the shares are 0, 2 and 98. If the -50
  // counted, the sum would be 50 and the last share 196%.
  const positiveTotal = ({ total }: UtilityProviderTotals) => Math.max(0, total ?? 0)
  const sum = totalOf(providers, positiveTotal)
  // `toSorted` returns a copy, so the array of the caller keeps its order. A null total sorts as
  // 0, ahead of credit balances. Shares are rounded one by one, so they may not add up to 100, and
  // a share below 0.5% becomes 0.
  return providers
    .toSorted((a, b) => (b.total ?? 0) - (a.total ?? 0))
    .map((provider) => ({ ...provider, share: Math.round(percentOf(positiveTotal(provider), sum) ?? 0) }))
}

type Props = { providers: UtilityProviderTotals[]; chosen: string; onChoose: (provider: string) => void }

export function ProviderRanking({ providers, chosen, onChoose }: Props) {
  const t = useUtilitiesTexts()
  // Without a card, the bill list is the only child of the page's grid and takes the full width.
  if (!providers.length) return null
  // A click on the chosen provider clears the filter, as the button in the card's header does. A
  // share of 0 shows neither percentage nor bar. A share of 1 is drawn 4% long, but its text still
  // says 1%.
  return (
    <TitledCard
      title={t('utilities.ranking')}
      description={formatProviderCount(providers.length, t)}
      className="*:first:flex-nowrap"
      action={
        chosen && (
          <ActionButton type="button" size="sm" onClick={() => onChoose('')} className="print:hidden">
            {t('sp.todas')}
          </ActionButton>
        )
      }
    >
      <ul className="max-h-115 overflow-y-auto px-2 pb-2 print:max-h-none">
        {rankProviders(providers).map(({ empresa, nombre, facturas, total, share }) => (
          <li key={empresa}>
            <button
              type="button"
              aria-pressed={empresa === chosen}
              onClick={() => onChoose(empresa === chosen ? '' : empresa)}
              className="grid w-full grid-cols-[minmax(0,1fr)_auto] gap-x-3 gap-y-1.5 rounded-control px-2.5 py-2 text-left text-compact -outline-offset-2 transition-colors not-aria-pressed:hover:bg-soft aria-pressed:bg-accent-soft"
            >
              <div>
                <TwoLineCell secondLine={formatBillCount(facturas, t)}>
                  <Platform code={empresa} name={nombre} size={18} />
                </TwoLineCell>
              </div>
              <div className="figures text-right">
                <TwoLineCell secondLine={share > 0 && `${share}%`}>
                  <span className="font-semibold">{formatMoney(total)}</span>
                </TwoLineCell>
              </div>
              {share > 0 && (
                <div className="col-span-full h-1.5 rounded-full bg-ink/7 [print-color-adjust:exact]">
                  <div
                    style={{ width: `${Math.max(MIN_BAR_PERCENT, share)}%` }}
                    className="h-full rounded-full bg-accent"
                  />
                </div>
              )}
            </button>
          </li>
        ))}
      </ul>
    </TitledCard>
  )
}
