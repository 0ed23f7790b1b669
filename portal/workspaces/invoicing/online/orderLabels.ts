import { errorMessage } from '#core/api/errors.ts'
import type { PillTone } from '#core/ui/Pill.tsx'
import { formatCents } from '#locale/formatNumbers.ts'
import type { Cents } from '#locale/money.ts'
import { type Vat, WITHOUT_VAT } from '../invoice/vatChoice.ts'
import type { MarketplaceOrder } from './records.ts'

/** None is green: in the table that colour says "invoiced". */
export function orderStatus({ status }: MarketplaceOrder): { label: string; tone: PillTone } {
  if (status === 'paid') return { label: 'Pagado', tone: 'accent' }
  return status === 'cancelled' ? { label: 'Cancelado', tone: 'neutral' } : { label: 'Revisar pedido', tone: 'warn' }
}

/** An order without a currency is never taken for one in pesos. */
export const orderAmount = (cents: Cents | null, { currency }: MarketplaceOrder) =>
  formatCents(cents, currency || 'Moneda pendiente', 'Sin importe')

/** For a call's `catch`: the failure is told under the table, far from its row. */
export const addOrderToError = (id: string) => (error: unknown) => {
  throw new Error(`Pedido ${id}: ${errorMessage(error)}`, { cause: error })
}

export function taxText({ taxType, vatBp }: Vat) {
  if (taxType === 'exempt' || taxType === 'untaxed') return WITHOUT_VAT[taxType]
  return vatBp == null ? 'IVA pendiente' : `IVA ${vatBp / 100}%`
}
