import type { ContractFrequency } from '#core/api/invoicing/recurringRecords.ts'
import { formatCount } from '../invoice/amounts.ts'

/** In the order in which they are offered. */
export const CONTRACT_FREQUENCIES: Record<ContractFrequency, string> = {
  weekly: 'Semanal',
  monthly: 'Mensual',
  quarterly: 'Trimestral',
  yearly: 'Anual',
}

export const countVouchers = (count: number) => `${formatCount(count)} ${count === 1 ? 'comprobante' : 'comprobantes'}`

/** What a question says of the vouchers that stay behind. */
export function describeExcluded(count: number, need: 'atención' | 'revisión') {
  if (!count) return `Ninguno necesita ${need}.`
  return count === 1
    ? `El que necesita ${need} queda separado.`
    : `Los ${formatCount(count)} que necesitan ${need} quedan separados.`
}

/** An unknown mode reads as production: nobody must take a real emission for a test. */
export const modeLabel = (mode: string | undefined) => (mode === 'homologation' ? 'prueba' : 'producción')

/** A batch or a cycle moves on without being asked. */
export const BATCH_POLL_MS = 5000
