import type { Figure } from '#core/api/analyticRecords.ts'
import { formatNumber, MISSING } from '#locale/formatNumbers.ts'
import { analyticsTexts } from '#locale/texts/analytics.ts'
import { investmentTexts } from '#locale/texts/investments.ts'
import { useTexts } from '#locale/translate.ts'

export const useInvestmentTexts = () => useTexts(analyticsTexts, investmentTexts)
export type InvestmentTexts = ReturnType<typeof useInvestmentTexts>

/** Formats a number of fund units or their price. Tables show four decimals, the detail all six. */
export const formatFundUnits = (units: Figure | undefined, digits = 4) =>
  units == null ? MISSING : formatNumber(units, digits)

/** Formats a percentage with a decimal point in every region. */
export const formatPortfolioShare = (share: Figure | undefined, digits = 1) =>
  share == null ? MISSING : `${share.toFixed(digits)}%`
