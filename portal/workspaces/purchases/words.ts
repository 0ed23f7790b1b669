// Selects offer the words of a table in its order. A value that is in no table has no word.
import type { PillTone } from '#core/ui/Pill.tsx'

/**
 * `Partial` makes a lookup by any string possibly undefined, so code that reads such a table must
 * handle a state without an entry.
 */
export type StateWords = Partial<Record<string, { word: string; tone: PillTone }>>

/**
 * `satisfies` checks each entry but keeps the exact keys, so `keyof typeof` still yields the union
 * of states. A plain type annotation would widen it to any string.
 */
export const PURCHASE_ORDER_STATES = {
  borrador: { word: 'Borrador', tone: 'neutral' },
  enviada: { word: 'Enviada', tone: 'accent' },
  recibida_parcial: { word: 'Recibida parcial', tone: 'warn' },
  recibida: { word: 'Recibida', tone: 'ok' },
  cancelada: { word: 'Cancelada', tone: 'bad' },
} satisfies StateWords

export const PAYMENT_ORDER_STATES = {
  borrador: { word: 'Borrador', tone: 'neutral' },
  pendiente_aprobacion: { word: 'Pendiente de aprobación', tone: 'warn' },
  aprobada: { word: 'Aprobada', tone: 'accent' },
  pagada: { word: 'Pagada', tone: 'ok' },
  rechazada: { word: 'Rechazada', tone: 'bad' },
  anulada: { word: 'Anulada', tone: 'bad' },
} satisfies StateWords

/**
 * Plain texts without a tone, unlike the state tables above.
 */
export const SUPPLIER_PAYMENT_METHODS = {
  transferencia: 'Transferencia',
  efectivo: 'Efectivo',
  cheque: 'Cheque / Echeq',
  mercadopago: 'Mercado Pago',
  otro: 'Otro',
}

export const WITHHOLDING_TYPES = {
  ganancias_rg830: 'Ganancias (RG 830)',
  iibb_arba: 'IIBB ARBA',
  iibb_agip: 'IIBB AGIP',
  iibb_sirtac: 'IIBB SIRTAC',
  iibb_otra: 'IIBB otra jurisdicción',
  iva: 'IVA',
  suss: 'SUSS',
  otra: 'Otra retención',
}

export const BANK_BATCH_FORMATS = {
  csv_estandar: 'CSV estándar',
  interbanking: 'Interbanking (TXT)',
  galicia: 'Banco Galicia (TXT)',
  santander: 'Banco Santander (TXT)',
  bbva: 'Banco BBVA (TXT)',
}

/**
 * Order number 42 gives "OC #42". Null means that no order is assigned and gives "A cuenta"; 0
 * would do the same.
 */
export const imputation = ({ orderNumero }: { orderNumero: number | null }) =>
  orderNumero ? `OC #${orderNumero}` : 'A cuenta'
