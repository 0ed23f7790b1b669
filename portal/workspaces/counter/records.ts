// Amounts are integer cents in the record's currency (`moneda`). A shift and all its sales have the same currency.
import type { Cents } from '#locale/money.ts'

/** The payment methods, in the order in which every list shows them. */
export const PAYMENT_METHODS = {
  efectivo: 'Efectivo',
  debito: 'Tarjeta débito',
  credito: 'Tarjeta crédito',
  transferencia: 'Transferencia',
  mercadopago: 'Mercado Pago',
  cta_cte: 'Cuenta corriente',
}
export type PosPaymentMethod = keyof typeof PAYMENT_METHODS

export const paymentMethodLabel = (method: PosPaymentMethod) => PAYMENT_METHODS[method] ?? method

export type CashShift = {
  id: string
  cajaNombre: string
  depositoNombre?: string
  /** Any value other than `abierto` means closed. */
  estado: string
  moneda: string
  abiertoAt: string
  abiertoPor: string
  cerradoAt?: string
  cerradoPor?: string
  notasCierre: string
  saldoInicialCentavos: Cents
  totalVendidoCentavos: Cents
  cantidadVentas: number
  ingresosCajaCentavos: Cents
  retirosCajaCentavos: Cents
  efectivoEsperadoCentavos: Cents
  efectivoContadoCentavos?: Cents
  diferenciaCentavos?: Cents
  totalesPorMedio: Partial<Record<PosPaymentMethod, Cents>>
}

export const tillName = ({ cajaNombre, depositoNombre }: CashShift) =>
  depositoNombre ? `${cajaNombre} (${depositoNombre})` : cajaNombre

export const isShiftOpen = ({ estado }: CashShift) => estado === 'abierto'

export type NewShift = { warehouseId?: string; cajaNombre: string; saldoInicialCentavos: Cents }
export type CashCount = { efectivoContadoCentavos: Cents; notasCierre: string }

/** The amount is always positive: `tipo` says whether the cash was added or withdrawn. */
export type NewCashMovement = { tipo: 'retiro' | 'ingreso'; montoCentavos: Cents; motivo: string }
export type CashMovement = NewCashMovement & { id: string; actor: string }

export type PosCartLine = {
  productId: string
  sku: string
  nombre: string
  cantidad: number
  precioUnitarioCentavos: Cents
}

export type PosPayment = { medio: PosPaymentMethod; montoCentavos: Cents; referencia: string }

export type NewSale = {
  shiftId: string
  clienteNombre?: string
  clienteDoc?: string
  descuentoCentavos: Cents
  items: PosCartLine[]
  pagos: PosPayment[]
}

export type PosSale = {
  id: string
  numero: number
  fecha: string
  clienteNombre: string
  clienteDoc: string
  actor: string
  estado: 'completada' | 'anulada'
  moneda: string
  subtotalCentavos: Cents
  descuentoCentavos: Cents
  totalCentavos: Cents
  vueltoCentavos: Cents
  notas: string
  /** Empty until the sale is invoiced. */
  invoiceId: string | null
  items: Array<PosCartLine & { lineNo: number; subtotalCentavos: Cents }>
  pagos: Array<PosPayment & { payNo: number }>
}

export const isSaleCompleted = ({ estado }: PosSale) => estado === 'completada'

export type InvoicedSale = { venta: PosSale; factura: { state: string } }
