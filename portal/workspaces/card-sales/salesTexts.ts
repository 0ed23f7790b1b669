import { formatNumber, MISSING } from '#locale/formatNumbers.ts'
import { analyticsTexts } from '#locale/texts/analytics.ts'
import { cardSalesTexts } from '#locale/texts/cardSales.ts'
import { useTexts } from '#locale/translate.ts'

export const useSalesTexts = () => useTexts(analyticsTexts, cardSalesTexts)
export type SalesTexts = ReturnType<typeof useSalesTexts>

export const formatOperationCount = (count: number, t: SalesTexts) => t('sales.ops', { n: formatNumber(count) })

export const isPaidInInstallments = (installments: number | null) => (installments ?? 0) > 1

/**
 * Returns the label of an installment plan. `installmentsKey` is the key of the text for plans with several
 * installments.
 */
export function installmentLabel(
  installments: number | null,
  t: SalesTexts,
  installmentsKey: 'sales.plan_tag' | 'sale.plan',
) {
  if (installments == null) return MISSING
  if (isPaidInInstallments(installments)) return t(installmentsKey, { n: installments })
  return t(installments === 1 ? 'sales.one_payment' : 'sales.single')
}

/**
 * Returns the number of the card slip, by which shops find a sale. If it is missing, returns another number of the
 * sale.
 */
export const cardSlipNumber = (sale: { cupon: string | null; comprobante?: string | null; ext_id: string }) =>
  sale.cupon || sale.comprobante || sale.ext_id
