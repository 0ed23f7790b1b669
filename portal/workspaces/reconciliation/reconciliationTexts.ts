import type { Language } from '#locale/language.ts'
import { reconciliationPhrases } from '#locale/texts/reconciliation.ts'
import { textsIn } from '#locale/translate.ts'
import { bankWording } from './wordings/bank.ts'
import { salesWording } from './wordings/sales.ts'
import { settlementsWording } from './wordings/settlements.ts'

/**
 * Returns the texts of one type of reconciliation. The three types share all screens and differ only in these texts.
 */
export function reconciliationTexts(tipo: string, language: Language): ReturnType<typeof bankWording> {
  const wording = tipo === 'ventas' ? salesWording : tipo === 'liquidaciones' ? settlementsWording : bankWording
  return wording(textsIn(language, reconciliationPhrases))
}
