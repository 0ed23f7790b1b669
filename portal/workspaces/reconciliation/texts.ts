import { MISSING } from '#locale/formatNumbers.ts'
import { numberLocale } from '#locale/language.ts'
import { periodClosePhrases } from '#locale/texts/periodClose.ts'
import { reconciliationPhrases } from '#locale/texts/reconciliation.ts'
import { type Translator, useTexts } from '#locale/translate.ts'

export type Texts = Translator<typeof reconciliationPhrases | typeof periodClosePhrases>

export const useReconciliationTexts = (): Texts => useTexts(reconciliationPhrases, periodClosePhrases)

export const formatCount = (count: number, { language }: Texts) => count.toLocaleString(numberLocale(language))

export const shareText = (percent: number | null) => (percent === null ? MISSING : `${percent}%`)
