import { formatNumber } from '#locale/formatNumbers.ts'
import { analyticsTexts } from '#locale/texts/analytics.ts'
import { settlementDetailTexts } from '#locale/texts/settlementDetail.ts'
import { settlementsTexts } from '#locale/texts/settlements.ts'
import { useTexts } from '#locale/translate.ts'

export const useSettlementsTexts = () => useTexts(analyticsTexts, settlementDetailTexts, settlementsTexts)
export type SettlementsTexts = ReturnType<typeof useSettlementsTexts>

export const settlementCountLabel = (count: number, t: SettlementsTexts) =>
  t('settlements.count', { n: formatNumber(count) })
