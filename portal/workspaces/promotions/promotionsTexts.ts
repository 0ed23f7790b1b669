/*
 * Gives the promotions screens their texts and the shared formatting of costs and rates.
 */
import type { Figure } from '#core/api/analyticRecords.ts'
import { formatMoney, formatPercent } from '#locale/formatNumbers.ts'
import { analyticsTexts } from '#locale/texts/analytics.ts'
import { promotionsTexts } from '#locale/texts/promotions.ts'
import { useTexts } from '#locale/translate.ts'

export const usePromotionsTexts = () => useTexts(analyticsTexts, promotionsTexts)
export type PromotionsTexts = ReturnType<typeof usePromotionsTexts>

/** Formats a cost without its sign, since some platforms report costs as negative amounts. */
export const formatCost = (cost: Figure | undefined) => formatMoney(cost == null ? null : Math.abs(cost))

/**
 * Counts null, 0 and negative rates as unknown. formatRateIfKnown passes these on as null, so a
 * rate of 0 is not shown as a real one.
 */
export const isKnownRate = (rate: Figure) => rate != null && rate > 0
export const formatRateIfKnown = (rate: Figure) => formatPercent(isKnownRate(rate) ? rate : null)
