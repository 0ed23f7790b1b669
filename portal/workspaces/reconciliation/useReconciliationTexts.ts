import { formatNumber, MISSING } from '#locale/formatNumbers.ts'
import { numberLocale } from '#locale/language.ts'
import { periodClosePhrases } from '#locale/texts/periodClose.ts'
import { reconciliationPhrases } from '#locale/texts/reconciliation.ts'
import { type Translator, useTexts } from '#locale/translate.ts'

export type Texts = Translator<typeof reconciliationPhrases | typeof periodClosePhrases>

export const useReconciliationTexts = (): Texts => useTexts(reconciliationPhrases, periodClosePhrases)

export const formatCount = (count: number, { language }: Texts) => formatNumber(count, 0, numberLocale(language))

const pluralize = (count: number, one: string, many: string, t: Texts) =>
  `${formatCount(count, t)} ${count === 1 ? one : many}`

export const movementCountText = (count: number, t: Texts) =>
  pluralize(count, t.pair('movimiento', 'transaction'), t.pair('movimientos', 'transactions'), t)

export const selectedCountText = (count: number, t: Texts) =>
  pluralize(count, t.pair('seleccionado', 'selected'), t.pair('seleccionados', 'selected'), t)

export const formatWholePercent = (percent: number | null) => (percent === null ? MISSING : `${percent}%`)
