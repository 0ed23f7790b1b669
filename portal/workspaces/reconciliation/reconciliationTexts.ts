import type { Language } from '#locale/language.ts'
import { reconciliationPhrases } from '#locale/texts/reconciliation.ts'
import { textsIn } from '#locale/translate.ts'
import { bankReconciliationTexts } from './textsByType/bank.ts'
import { salesReconciliationTexts } from './textsByType/sales.ts'
import { settlementReconciliationTexts } from './textsByType/settlements.ts'

/**
 * Returns the texts of one type of reconciliation. The three types share all screens and differ only in these texts.
 */
export function reconciliationTexts(tipo: string, language: Language): ReturnType<typeof bankReconciliationTexts> {
  const createTexts =
    tipo === 'ventas'
      ? salesReconciliationTexts
      : tipo === 'liquidaciones'
        ? settlementReconciliationTexts
        : bankReconciliationTexts
  return createTexts(textsIn(language, reconciliationPhrases))
}
