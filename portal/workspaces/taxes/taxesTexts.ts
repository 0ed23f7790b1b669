/*
 * Joins three text groups in one hook, so that a single `t` finds the keys of all of them.
 */
import { analyticsTexts } from '#locale/texts/analytics.ts'
import { settlementDetailTexts } from '#locale/texts/settlementDetail.ts'
import { taxesTexts } from '#locale/texts/taxes.ts'
import { useTexts } from '#locale/translate.ts'

export const useTaxesTexts = () => useTexts(analyticsTexts, settlementDetailTexts, taxesTexts)
export type TaxesTexts = ReturnType<typeof useTaxesTexts>
