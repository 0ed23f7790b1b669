// Money is integer cents in the product's `moneda`; null is an amount that nobody has entered, never 0.
import type { Cents } from '#locale/money.ts'

export const PRODUCT_TYPES = ['simple', 'variante', 'kit'] as const
export const STOCK_UNITS = ['u', 'kg', 'm', 'l', 'caja'] as const
export const CURRENCIES = ['ARS', 'USD'] as const

export type NewProduct = {
  sku: string
  /** Empty when it has none. */
  barcode: string
  nombre: string
  categoria?: string
  tipo: (typeof PRODUCT_TYPES)[number]
  atributos?: Record<string, unknown>
  unidad: string
  moneda: string
  /** Without VAT. */
  costoCentavos: Cents | null
  precioCentavos: Cents | null
  stockMinimo: number | null
}

export type StockProduct = NewProduct & {
  id: string
  stockTotal: number
  bajoMinimo: boolean
  porDeposito?: Array<{ warehouseId: string; depositoNombre: string; cantidad: number }>
}

export type ProductFilter = { q?: string; categoria?: string; tipo?: string; soloBajoMinimo?: boolean }

/** Without `categoria`, every product. */
export type PriceUpdate = { categoria?: string; campo: 'precio' | 'costo'; porcentaje: number | null }

export type NewWarehouse = { codigo: string; nombre: string; direccion: string; principal: boolean }
export type Warehouse = NewWarehouse & { id: string; activo: boolean }

export type StockMovement = {
  id: string
  fecha: string
  tipo: 'entrada' | 'salida' | 'ajuste' | 'transferencia_salida' | 'transferencia_entrada'
  productId: string
  sku: string
  productoNombre: string
  depositoNombre: string
  /** Negative when it takes stock out. */
  cantidad: number
  costoUnitarioCentavos: Cents | null
  actor: string
  referencia: string
  notas: string
}

/** A quantity that could not be read travels as null, for the server to refuse. */
type Booking = { productId: string; cantidad: number | null; referencia: string }

/** Without `warehouseId`, the main warehouse. */
export type NewMovement = Booking & { tipo: 'entrada' | 'salida' | 'ajuste'; warehouseId?: string; notas: string }
export type NewTransfer = Booking & { desdeDepositoId: string; haciaDepositoId: string }

/** The stock of one currency. A product without the amount is left out of that sum, and counted. */
export type StockValuation = {
  moneda: string
  costoCentavos: Cents
  ventaCentavos: Cents
  productosConCosto: number
  productosConPrecio: number
  productosSinCosto: number
  productosSinPrecio: number
}

export type StockSummary = {
  productosActivos: number
  unidadesTotales: number
  depositosActivos: number
  bajoMinimo: number
  valorizacion: StockValuation[]
}
