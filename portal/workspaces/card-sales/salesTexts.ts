import { formatNumber, MISSING } from '#locale/formatNumbers.ts'
import { analyticsTexts } from '#locale/texts/analytics.ts'
import { cardSalesTexts } from '#locale/texts/cardSales.ts'
import { useTexts } from '#locale/translate.ts'

export const useSalesTexts = () => useTexts(analyticsTexts, cardSalesTexts)
export type SalesTexts = ReturnType<typeof useSalesTexts>

export const operationCountLabel = (count: number, t: SalesTexts) => t('sales.ops', { n: formatNumber(count) })

export const isInInstallments = (installments: number | null) => (installments ?? 0) > 1

/** Returns the label of an installment plan. `installmentsKey` is the text for several installments. */
export function installmentLabel(
  installments: number | null,
  t: SalesTexts,
  installmentsKey: 'sales.plan_tag' | 'sale.plan',
) {
  if (installments == null) return MISSING
  if (isInInstallments(installments)) return t(installmentsKey, { n: installments })
  return t(installments === 1 ? 'sales.one_payment' : 'sales.single')
}

/** Returns the number by which the shop finds a sale: that of the card slip, if it is known. */
export const cardSlipNumber = (sale: { cupon: string | null; comprobante?: string | null; ext_id: string }) =>
  sale.cupon || sale.comprobante || sale.ext_id
