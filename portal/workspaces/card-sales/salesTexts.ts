import { formatNumber, MISSING } from '#locale/formatNumbers.ts'
import { analyticsTexts } from '#locale/texts/analytics.ts'
import { cardSalesTexts } from '#locale/texts/cardSales.ts'
import { useTexts } from '#locale/translate.ts'

export const useSalesTexts = () => useTexts(analyticsTexts, cardSalesTexts)
export type SalesTexts = ReturnType<typeof useSalesTexts>

export const operationsLabel = (count: number, t: SalesTexts) => t('sales.ops', { n: formatNumber(count) })

export const isFinanced = (instalments: number | null) => (instalments ?? 0) > 1

export function installmentLabel(n: number | null, t: SalesTexts, several: 'sales.plan_tag' | 'sale.plan') {
  if (n == null) return MISSING
  if (isFinanced(n)) return t(several, { n })
  return t(n === 1 ? 'sales.one_payment' : 'sales.single')
}

/** Returns the number that the shop uses for a sale. */
export const slipOf = (sale: { cupon: string | null; comprobante?: string | null; ext_id: string }) =>
  sale.cupon || sale.comprobante || sale.ext_id
