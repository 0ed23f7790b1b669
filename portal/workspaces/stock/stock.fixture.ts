/*
 * Sample stock records that agree with each other: two products, an outgoing movement of the
 * second one, and a summary. Change their figures together.
 */
import type { StockMovement, StockProduct, StockSummary } from '../shared/inventory/records.ts'

/**
 * The stock of 2 is below the minimum of 5, hence `bajoMinimo`. `stockTotal` equals the only entry
 * in `porDeposito`.
 */
export const SHIRT: StockProduct = {
  id: 'p1',
  sku: 'REM-M',
  barcode: '',
  nombre: 'Remera',
  categoria: 'Indumentaria',
  tipo: 'variante',
  atributos: { talle: 'M', color: 'Azul' },
  unidad: 'u',
  moneda: 'ARS',
  costoCentavos: null,
  precioCentavos: 1_200_000,
  stockMinimo: 5,
  stockTotal: 2,
  bajoMinimo: true,
  porDeposito: [{ warehouseId: 'd1', depositoNombre: 'Central', cantidad: 2 }],
}

/**
 * Inherits the stock of 2 in 'Central' from `SHIRT`, but without a minimum it does not count as
 * low.
 */
export const MACHINE: StockProduct = {
  ...SHIRT,
  id: 'p2',
  sku: 'EQU-1',
  nombre: 'Lustradora',
  categoria: '',
  tipo: 'simple',
  atributos: {},
  moneda: 'USD',
  costoCentavos: 40_000,
  precioCentavos: 59_000,
  stockMinimo: null,
  bajoMinimo: false,
}

/**
 * The quantity of an exit is negative. The product fields repeat those of `MACHINE`.
 */
export const EXIT: StockMovement = {
  id: 'm1',
  fecha: '2026-03-05',
  tipo: 'salida',
  productId: 'p2',
  sku: 'EQU-1',
  productoNombre: 'Lustradora',
  depositoNombre: 'Central',
  cantidad: -3,
  costoUnitarioCentavos: 40_000,
  actor: '',
  referencia: 'Remito 12',
  notas: '',
}

/**
 * The 4 units are 2 of each product, and only `SHIRT` is below its minimum.
 */
export const SUMMARY: StockSummary = {
  productosActivos: 2,
  unidadesTotales: 4,
  depositosActivos: 1,
  bajoMinimo: 1,
  valorizacion: [],
}
