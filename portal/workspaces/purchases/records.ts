// Money is integer cents in the record's `moneda`. A text that the server leaves out counts as empty.
import type { Cents } from '#locale/money.ts'
import type {
  BANK_BATCH_FORMATS,
  PAYMENT_ORDER_STATES,
  PURCHASE_ORDER_STATES,
  SUPPLIER_PAYMENT_METHODS,
  WITHHOLDING_TYPES,
} from './words.ts'

export type PaymentMethod = keyof typeof SUPPLIER_PAYMENT_METHODS

export type NewSupplier = {
  nombre: string
  cuit?: string
  condicionIva?: string
  email?: string
  telefono?: string
  cbu?: string
  aliasCbu?: string
}

/** A positive balance is still owed to the supplier. */
export type Supplier = NewSupplier & {
  id: string
  activo: boolean
  notas?: string
  saldoArsCentavos: Cents
  saldoUsdCentavos: Cents
}

type Paper = { id: string; fecha: string; proveedorNombre: string; moneda: string }
type OrderedGoods = { nombre: string; sku?: string; costoUnitarioCentavos: Cents }

export type PurchaseOrderLine = OrderedGoods & {
  lineNo: number
  cantidad: number
  recibido: number
  subtotalCentavos: Cents
}

export type PurchaseOrder = Paper & {
  numero: number
  supplierId: string
  depositoNombre: string
  estado: keyof typeof PURCHASE_ORDER_STATES
  totalCentavos: Cents
  pagadoCentavos: Cents
  saldoCentavos: Cents
  notas?: string
  items?: PurchaseOrderLine[]
}

export type NewPurchaseOrder = {
  supplierId: string
  /** Without it, the main warehouse. */
  warehouseId?: string
  moneda: string
  notas: string
  /** A quantity that could not be read travels as null, for the server to refuse. */
  items: Array<OrderedGoods & { productId: string | null; cantidad: number | null }>
}

type Outlay = { moneda: string; medio: PaymentMethod; referencia?: string }

/** Without an order it is on account. */
export type NewSupplierPayment = Outlay & { supplierId: string; orderId: string | null; montoCentavos: Cents }
export type SupplierPayment = Paper & NewSupplierPayment & { orderNumero: number | null }

/** `alicuotaBp` is in basis points: 200 is 2 %. */
export type NewWithholding = {
  tipo: keyof typeof WITHHOLDING_TYPES
  jurisdiccion?: string
  regimen?: string
  baseCentavos: Cents
  minimoNoImponibleCentavos: Cents
  alicuotaBp: number
}

/** Its certificate gets a number when the order is paid. */
export type Withholding = NewWithholding & { id: string; montoCentavos: Cents; certificadoNumero?: string }

type Voucher = { comprobante?: string; descripcion?: string; montoCentavos: Cents }
export type PaymentOrderItem = Voucher & { lineNo: number; orderNumero: number | null }

export type NewPaymentOrder = Outlay & {
  supplierId: string
  requiereDobleControl: boolean
  items: Array<Voucher & { orderId: string | null }>
  retenciones: NewWithholding[]
}

export type PaymentOrder = Paper &
  Outlay & {
    numero: number
    proveedorCuit?: string
    proveedorCbu?: string
    estado: keyof typeof PAYMENT_ORDER_STATES
    /** It must be approved before it is paid. */
    requiereDobleControl: boolean
    brutoCentavos: Cents
    retencionesCentavos: Cents
    netoCentavos: Cents
    creadoPor?: string
    aprobadoPor?: string
    pagadoPor?: string
    motivoRechazo?: string
    items?: PaymentOrderItem[]
    retenciones?: Withholding[]
  }

export type BankBatchRequest = {
  paymentOrderIds: string[]
  formato: keyof typeof BANK_BATCH_FORMATS
  cbuOrigen?: string
}

export type BankBatch = {
  /** The whole file. */
  contenido: string
  mime: string
  filename: string
  cantidad: number
  totalNetoCentavos: Cents
  moneda: string
}
