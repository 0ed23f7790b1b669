// Selects show their options in the order of these objects. Unknown values have no label.
import type { PillTone } from '#core/ui/Pill.tsx'

export type StateLabels = Partial<Record<string, { label: string; tone: PillTone }>>

export const PURCHASE_ORDER_STATES = {
  borrador: { label: 'Borrador', tone: 'neutral' },
  enviada: { label: 'Enviada', tone: 'accent' },
  recibida_parcial: { label: 'Recibida parcial', tone: 'warn' },
  recibida: { label: 'Recibida', tone: 'ok' },
  cancelada: { label: 'Cancelada', tone: 'bad' },
} satisfies StateLabels

export const PAYMENT_ORDER_STATES = {
  borrador: { label: 'Borrador', tone: 'neutral' },
  pendiente_aprobacion: { label: 'Pendiente de aprobación', tone: 'warn' },
  aprobada: { label: 'Aprobada', tone: 'accent' },
  pagada: { label: 'Pagada', tone: 'ok' },
  rechazada: { label: 'Rechazada', tone: 'bad' },
  anulada: { label: 'Anulada', tone: 'bad' },
} satisfies StateLabels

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

export const allocationLabel = ({ orderNumero }: { orderNumero: number | null }) =>
  orderNumero ? `OC #${orderNumero}` : 'A cuenta'
