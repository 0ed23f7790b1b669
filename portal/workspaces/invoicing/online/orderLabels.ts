import type { PillTone } from '#core/ui/Pill.tsx'
import { formatCents } from '#locale/formatNumbers.ts'
import type { Cents } from '#locale/money.ts'
import { NO_VAT_LABELS, type Vat } from '../invoice/vatChoice.ts'
import type { MarketplaceOrder } from './records.ts'

/** Returns the label and color for the state of an order. */
export function describeOrderStatus({ status }: MarketplaceOrder): { label: string; tone: PillTone } {
  if (status === 'paid') return { label: 'Pagado', tone: 'accent' }
  return status === 'cancelled' ? { label: 'Cancelado', tone: 'neutral' } : { label: 'Revisar pedido', tone: 'warn' }
}

/** Formats an amount of an order. If the currency is unknown, the text says so instead of assuming pesos. */
export const formatOrderAmount = (cents: Cents | null, { currency }: MarketplaceOrder) =>
  formatCents(cents, currency || 'Moneda pendiente', 'Sin importe')

export function vatLabel({ taxType, vatBp }: Vat) {
  if (taxType === 'exempt' || taxType === 'untaxed') return NO_VAT_LABELS[taxType]
  return vatBp == null ? 'IVA pendiente' : `IVA ${vatBp / 100}%`
}
