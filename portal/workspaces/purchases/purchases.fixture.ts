import type { PaymentOrder, PurchaseOrder, Supplier, SupplierPayment } from './records.ts'

export const MILL: Supplier = {
  id: 's1',
  nombre: 'Papelera Sur',
  activo: true,
  saldoArsCentavos: 12_000,
  saldoUsdCentavos: 0,
}
export const IMPORTER: Supplier = {
  ...MILL,
  id: 's2',
  nombre: 'Importadora Río',
  saldoArsCentavos: 0,
  saldoUsdCentavos: 15_050,
}

const OF_IMPORTER = { fecha: '2026-06-18', supplierId: 's2', proveedorNombre: IMPORTER.nombre, moneda: 'USD' }

export const ORDER: PurchaseOrder = {
  ...OF_IMPORTER,
  id: 'oc7',
  numero: 7,
  depositoNombre: 'Central',
  estado: 'enviada',
  totalCentavos: 20_000,
  pagadoCentavos: 4950,
  saldoCentavos: 15_050,
}

export const PAYMENT: SupplierPayment = {
  ...OF_IMPORTER,
  id: 'pago1',
  orderId: 'oc7',
  orderNumero: 7,
  medio: 'efectivo',
  montoCentavos: 4950,
}

export const samplePaymentOrder = (
  numero: number,
  estado: PaymentOrder['estado'],
  more?: Partial<PaymentOrder>,
): PaymentOrder => ({
  ...OF_IMPORTER,
  id: `op${numero}`,
  numero,
  estado,
  medio: 'transferencia',
  requiereDobleControl: true,
  brutoCentavos: 150_000,
  retencionesCentavos: 3000,
  netoCentavos: 147_000,
  creadoPor: 'Ana Paz',
  ...more,
})
