import type { StockProduct } from '../shared/inventory/records.ts'
import type { CashShift, PosSale } from './records.ts'

export const SOAP = {
  id: 'p1',
  sku: 'JAB-1',
  barcode: '7790001',
  nombre: 'Jabón',
  categoria: 'Limpieza',
  unidad: 'u',
  moneda: 'ARS',
  precioCentavos: 120_000,
  stockTotal: 9,
} as StockProduct

export const PAPER = {
  ...SOAP,
  id: 'p2',
  sku: 'PAP-1',
  barcode: '',
  nombre: 'Papel',
  categoria: ' Papel ',
  precioCentavos: null,
}
export const MACHINE = { ...SOAP, id: 'p3', sku: 'EQU-1', barcode: '7790003', nombre: 'Lustradora', moneda: 'USD' }

export const SHIFT = {
  id: 't1',
  cajaNombre: 'Caja 1',
  depositoNombre: 'Central',
  estado: 'abierto',
  moneda: 'ARS',
  cantidadVentas: 0,
} as CashShift

export const SALE = {
  id: 'v7',
  numero: 7,
  clienteNombre: 'Consumidor Final',
  estado: 'completada',
  moneda: 'ARS',
  totalCentavos: 120_000,
  items: [{ lineNo: 1, productId: 'p1', cantidad: 1 }],
  pagos: [{ payNo: 1, medio: 'efectivo', montoCentavos: 120_000 }],
} as PosSale
