import { cardReconciliationTexts } from '#locale/texts/cardReconciliation.ts'
import { commonTexts } from '#locale/texts/common.ts'
import { useTexts } from '#locale/translate.ts'

export const useReconcileTexts = () => useTexts(cardReconciliationTexts, commonTexts)
export type Texts = ReturnType<typeof useReconcileTexts>
