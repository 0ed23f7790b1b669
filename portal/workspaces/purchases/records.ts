// Amounts are integer cents in the record's currency (`moneda`). Text fields that the server omits count as empty.
import type { Cents } from '#locale/money.ts'
import type {
  BANK_BATCH_FORMATS,
  PAYMENT_ORDER_STATES,
  PURCHASE_ORDER_STATES,
  SUPPLIER_PAYMENT_METHODS,
  WITHHOLDING_TYPES,
} from './labels.ts'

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

/** A positive balance is what the company still owes the supplier. */
export type Supplier = NewSupplier & {
  id: string
  activo: boolean
  notas?: string
  saldoArsCentavos: Cents
  saldoUsdCentavos: Cents
}

type DocumentFields = { id: string; fecha: string; proveedorNombre: string; moneda: string }
type OrderedGoods = { nombre: string; sku?: string; costoUnitarioCentavos: Cents }

export type PurchaseOrderLine = OrderedGoods & {
  lineNo: number
  cantidad: number
  recibido: number
  subtotalCentavos: Cents
}

export type PurchaseOrder = DocumentFields & {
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

/** A purchase order to create. The server sets its date. */
export type NewPurchaseOrder = {
  supplierId: string
  /** The warehouse that receives the goods. By default the main one. */
  warehouseId?: string
  moneda: string
  notas: string
  /** `cantidad` is null if the typed quantity is invalid; the server then rejects the order. */
  items: Array<OrderedGoods & { productId: string | null; cantidad: number | null }>
}

type PaymentFields = { moneda: string; medio: PaymentMethod; referencia?: string }

/** A payment to a supplier. Without an `orderId`, it is "on account", which means not assigned to an order. */
export type NewSupplierPayment = PaymentFields & { supplierId: string; orderId: string | null; montoCentavos: Cents }
export type SupplierPayment = DocumentFields & NewSupplierPayment & { orderNumero: number | null }

/** A withholding. `alicuotaBp` is its rate in basis points: 200 means 2 %. */
export type NewWithholding = {
  tipo: keyof typeof WITHHOLDING_TYPES
  jurisdiccion?: string
  regimen?: string
  baseCentavos: Cents
  minimoNoImponibleCentavos: Cents
  alicuotaBp: number
}

/** The server assigns `certificadoNumero` when the payment order is paid. */
export type Withholding = NewWithholding & { id: string; montoCentavos: Cents; certificadoNumero?: string }

type Voucher = { comprobante?: string; descripcion?: string; montoCentavos: Cents }
export type PaymentOrderItem = Voucher & { lineNo: number; orderNumero: number | null }

export type NewPaymentOrder = PaymentFields & {
  supplierId: string
  requiereDobleControl: boolean
  items: Array<Voucher & { orderId: string | null }>
  retenciones: NewWithholding[]
}

export type PaymentOrder = DocumentFields &
  PaymentFields & {
    numero: number
    proveedorCuit?: string
    proveedorCbu?: string
    estado: keyof typeof PAYMENT_ORDER_STATES
    /** Whether the order must be approved before it can be paid. */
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
  /** The text of the bank file. */
  contenido: string
  mime: string
  filename: string
  cantidad: number
  totalNetoCentavos: Cents
  moneda: string
}
