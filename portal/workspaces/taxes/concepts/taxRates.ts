// There are three kinds of rates: reported by the platform, calculated from the tax base, or calculated from the gross
// amount.
import type { Figure } from '#core/api/analyticRecords.ts'
import type { RateSource, TaxRates } from '#core/api/taxRecords.ts'
import { formatPercent } from '#locale/formatNumbers.ts'
import { percentOf } from '#workspaces/shared/analytics/figures/arithmetic.ts'
import type { TaxesTexts } from '../taxesTexts.ts'

/** The smallest difference between two rates that is visible after rounding. The tiny margin covers rounding errors. */
const MIN_RANGE = 0.005 - 1e-12

export const absolutePercentOf = (amount: Figure, whole: Figure) =>
  percentOf(amount == null ? null : Math.abs(amount), whole)

/**
 * Returns the rate calculated from the tax base or, if that is unknown, from the gross amount. Pass null as `gross` for
 * bank charges, because they do not depend on it.
 */
export function calculateTaxRate(
  amount: Figure,
  base: Figure,
  gross: Figure,
): Pick<TaxRates, 'alicuota_efectiva' | 'alicuota_fuente'> {
  const [onBase, onGross] = [absolutePercentOf(amount, base), absolutePercentOf(amount, gross)]
  if (onBase != null) return { alicuota_efectiva: onBase, alicuota_fuente: 'base' }
  return { alicuota_efectiva: onGross, alicuota_fuente: onGross == null ? null : 'bruto' }
}

export function rateSourceTag(source: RateSource | null, t: TaxesTexts) {
  if (source === 'base') return t('taxes.on_base')
  return source === 'bruto' ? t('an.on_gross') : undefined
}

/**
 * A rate to display. `isInformed` means that the platform has reported it. The `tag` of a calculated rate names the
 * amount from which it was calculated.
 */
export type RateText = { text: string; tag?: string; isInformed: boolean }

export const formatSingleRate = (rate: Figure, source: RateSource | null, t: TaxesTexts): RateText => ({
  text: formatPercent(rate),
  tag: rate == null ? undefined : rateSourceTag(source, t),
  isInformed: source === 'informada',
})

export function taxRateText({ alicuota_min: min, alicuota_max: max, ...derived }: TaxRates, t: TaxesTexts): RateText {
  if (min == null)
    return { ...formatSingleRate(derived.alicuota_efectiva, derived.alicuota_fuente, t), isInformed: false }
  const ends = max != null && Math.abs(max - min) >= MIN_RANGE ? [min, max] : [min]
  return { text: ends.map((rate) => formatPercent(rate)).join(' – '), isInformed: true }
}
