import { numberLocale } from '#locale/language.ts'
import { reconciliationPhrases } from '#locale/texts/reconciliation.ts'
import { type Translator, useTexts } from '#locale/translate.ts'

export type Texts = Translator<typeof reconciliationPhrases>

export const useReconciliationTexts = (): Texts => useTexts(reconciliationPhrases)

export const formatCount = (count: number, { language }: Texts) => count.toLocaleString(numberLocale(language))
