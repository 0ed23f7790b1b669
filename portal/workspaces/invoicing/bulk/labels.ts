import type { ContractFrequency } from '#core/api/invoicing/recurringRecords.ts'
import { formatCount } from '../invoice/amounts.ts'

/** The frequencies, in the order in which the selects show them. */
export const CONTRACT_FREQUENCIES: Record<ContractFrequency, string> = {
  weekly: 'Semanal',
  monthly: 'Mensual',
  quarterly: 'Trimestral',
  yearly: 'Anual',
}

export const formatVoucherCount = (count: number) =>
  `${formatCount(count)} ${count === 1 ? 'comprobante' : 'comprobantes'}`

/** Returns the sentence of a confirmation dialog that says how many vouchers are not included. */
export function describeExcludedVouchers(count: number, need: 'atención' | 'revisión') {
  return count === 1
    ? `Un comprobante queda afuera, porque necesita ${need}.`
    : `Los ${formatCount(count)} que necesitan ${need} quedan separados.`
}

/**
 * Returns the label for an issuer's mode. An unknown mode counts as production, so that nobody mistakes a real invoice
 * for a test.
 */
export const issuerModeLabel = (mode: string | undefined) => (mode === 'homologation' ? 'prueba' : 'producción')

/** Batches and cycles are refetched regularly, because the server processes them in the background. */
export const BATCH_POLL_MS = 5000
