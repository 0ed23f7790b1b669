import { analyticsTexts } from '#locale/texts/analytics.ts'
import { billsTexts } from '#locale/texts/bills.ts'
import { useTexts } from '#locale/translate.ts'

export const useBillsTexts = () => useTexts(analyticsTexts, billsTexts)
export type BillsTexts = ReturnType<typeof useBillsTexts>

/** Returns what the providers are called: "utilities" for utility bills, otherwise "vendors". */
export const providerLabels = (billClass: string, t: BillsTexts) =>
  billClass === 'servicio_publico'
    ? { singular: t('bills.utility'), viewLabel: t('bills.by_utility') }
    : { singular: t('bills.vendor'), viewLabel: t('bills.by_vendor') }
