import { asNumber } from '#base/values.ts'
import type { FeeContract, PaymentMedium } from '#core/api/periodCloseRecords.ts'
import { MISSING } from '#locale/formatNumbers.ts'
import type { Texts } from '../useReconciliationTexts.ts'

const DEFAULT_TOLERANCE = 0.05

export const INITIAL_TERMS = {
  platform: 'payway',
  medium: 'todos' as PaymentMedium,
  fee: '1.80',
  vat: '0',
  term: '2',
  tolerance: '0.05',
  notes: '',
}
type TypedTerms = typeof INITIAL_TERMS

export const paymentMediaLabels = (t: Texts): Record<PaymentMedium, string> => ({
  todos: t.pair('Todos los medios', 'All payment methods'),
  debito: t.pair('Tarjeta de débito', 'Debit card'),
  credito_1: t.pair('Crédito 1 pago', 'Credit 1 payment'),
  credito_cuotas: t.pair('Crédito en cuotas', 'Credit installments'),
  qr: 'QR',
  transferencia: t.pair('Transferencia', 'Bank transfer'),
})

export const formatBasisPoints = (points?: number | null) =>
  typeof points === 'number' ? `${(points / 100).toFixed(2)}%` : MISSING

/**
 * Parses a rate or a number of days with a comma or a point as decimal mark. Empty text is 0. Returns undefined for
 * negative numbers and other text.
 */
export function parseNonNegativeNumber(typed: string) {
  const text = typed.trim().replace(',', '.')
  return /^\d*\.?\d*$/.test(text) ? asNumber(Number(text)) : undefined
}

/**
 * Converts a percentage to basis points. Without `toFixed`, a binary rounding error would turn 1.005 % into 100 instead
 * of 101.
 */
const toBasisPoints = (percent: number) => Math.round(Number((percent * 100).toFixed(8)))

/** Parses the typed terms. Returns undefined if a number is invalid, which must never be saved as 0 % or 0 days. */
export function parseContract(typed: TypedTerms): FeeContract | undefined {
  const [fee, vat, term, tolerance] = [typed.fee, typed.vat, typed.term, typed.tolerance].map(parseNonNegativeNumber)
  if (fee === undefined || vat === undefined || term === undefined || tolerance === undefined) return undefined
  return {
    plataforma: typed.platform.trim().toLowerCase(),
    medioPago: typed.medium,
    arancelBp: toBasisPoints(fee),
    ivaSobreArancelBp: toBasisPoints(vat),
    slaDiasHabiles: Math.round(term),
    toleranciaBp: toBasisPoints(tolerance || DEFAULT_TOLERANCE),
    notas: typed.notes,
  }
}
