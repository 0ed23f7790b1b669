import { asNumber } from '#base/values.ts'
import { formatCents } from '#locale/formatNumbers.ts'
import { currentRegion } from '#locale/regions.ts'
import { nonBlankTexts, recordsOf, trimmedText } from '../cards/parts/cardValues.ts'

export function parseVouchers(list: unknown) {
  return recordsOf(list).map((row) => ({
    name: trimmedText(row.cliente) || trimmedText(row.comprobante),
    concept: nonBlankTexts(row.conceptos)[0],
    date: row.fecha,
    cents: asNumber(row.totalCentavos),
    currency: trimmedText(row.moneda).toUpperCase() || currentRegion().moneda,
    state: trimmedText(row.estado),
    url: row.abrir,
    error: trimmedText(row.error),
  }))
}

export type Voucher = ReturnType<typeof parseVouchers>[number]

export const REJECTED = 'Rechazada por ARCA'

/**
 * Returns the total of the vouchers that were created. Undefined if an amount is missing, or if the currencies differ.
 */
export function formatVouchersTotal(vouchers: Voucher[]): string | undefined {
  const created = vouchers.filter(({ error, state }) => !error && state !== REJECTED)
  const currency = created[0]?.currency
  if (!currency || created.some((voucher) => voucher.cents === undefined || voucher.currency !== currency))
    return undefined
  const total = created.reduce((sum, { cents = 0 }) => sum + cents, 0)
  return formatCents(total, currency)
}
