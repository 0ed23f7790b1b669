import { analyticsTexts } from '#locale/texts/analytics.ts'
import { settlementDetailTexts } from '#locale/texts/settlementDetail.ts'
import { type Translator, useTexts } from '#locale/translate.ts'

export const useSettlementTexts = () => useTexts(analyticsTexts, settlementDetailTexts)
export type SettlementTexts = ReturnType<typeof useSettlementTexts>

export const DEDUCTION_CATEGORIES = ['retenciones', 'percepciones', 'iva', 'comisiones', 'otros'] as const

/** Returns the label of a deduction's category, or an empty text for an unknown one. */
export function deductionCategoryLabel(category: string, t: Translator<typeof settlementDetailTexts>) {
  const known = DEDUCTION_CATEGORIES.find((each) => each === category)
  return known ? t(`deduction.${known}`) : ''
}

/** Returns the number that the card processor uses for a settlement. */
export const settlementNumber = ({ comprobante, ext_id }: { comprobante?: string | null; ext_id: string }) =>
  comprobante || ext_id
