import { analyticsTexts } from '#locale/texts/analytics.ts'
import { commonTexts } from '#locale/texts/common.ts'
import { currentAccountTexts } from '#locale/texts/currentAccounts.ts'
import { type Translator, useTexts } from '#locale/translate.ts'

export const useAccountTexts = () => useTexts(commonTexts, analyticsTexts, currentAccountTexts)
export type AccountTexts = Translator<typeof analyticsTexts | typeof currentAccountTexts>
