import { analyticsTexts } from '#locale/texts/analytics.ts'
import { billsTexts } from '#locale/texts/bills.ts'
import { useTexts } from '#locale/translate.ts'

export const useBillsTexts = () => useTexts(analyticsTexts, billsTexts)
export type BillsTexts = ReturnType<typeof useBillsTexts>

/** Returns the labels for the providers, which are called "utilities" instead of "vendors" for utility bills. */
export const providerLabels = (billClass: string, t: BillsTexts) =>
  billClass === 'servicio_publico'
    ? { one: t('bills.utility'), by: t('bills.by_utility') }
    : { one: t('bills.vendor'), by: t('bills.by_vendor') }
