import { asNumber } from '#base/values.ts'
import { formatCents } from '#locale/formatNumbers.ts'
import { currentRegion } from '#locale/regions.ts'
import { recordsOf, textsOf, trimmed } from '../cards/parts/cardValues.ts'

export function parseVouchers(list: unknown) {
  return recordsOf(list).map((row) => ({
    name: trimmed(row.cliente) || trimmed(row.comprobante),
    concept: textsOf(row.conceptos)[0],
    date: row.fecha,
    cents: asNumber(row.totalCentavos),
    currency: trimmed(row.moneda).toUpperCase() || currentRegion().moneda,
    state: trimmed(row.estado),
    url: row.abrir,
    error: trimmed(row.error),
  }))
}

export type Voucher = ReturnType<typeof parseVouchers>[number]

export const REJECTED = 'Rechazada por ARCA'

export const createdVouchers = (vouchers: Voucher[]) =>
  vouchers.filter(({ error, state }) => !error && state !== REJECTED)

/**
 * Returns the total of the vouchers that were created. Undefined if an amount is missing, or if the currencies differ.
 */
export function formatVouchersTotal(vouchers: Voucher[]): string | undefined {
  const created = createdVouchers(vouchers)
  const currency = created[0]?.currency
  if (!currency || created.some((voucher) => voucher.cents === undefined || voucher.currency !== currency))
    return undefined
  const total = created.reduce((sum, { cents = 0 }) => sum + cents, 0)
  return formatCents(total, currency)
}
