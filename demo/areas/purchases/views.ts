// The company's suppliers, orders and payments, in the form of the responses.
import type {
  SupplierPayment as PaymentRow,
  PurchaseOrder,
  Supplier as SupplierRow,
} from '#workspaces/purchases/records.ts'
import { orderedCents, settledCents, supplierBalance } from '../../company/trade/calculations.ts'
import type { BusinessRecord, Supplier } from '../../company/trade/records.ts'
import type { Trade } from '../../company/trade/trade.ts'
import type { Order, SupplierPayment } from '../../company/trade/transactions.ts'
import type { DemoContext } from '../../demo.ts'

/**
 * The VAT conditions that users typed, as free text. A supplier without one is a registered taxpayer, like all
 * suppliers of the sample.
 */
export const typedVatConditions = new WeakMap<Supplier, string>()

/** Returns the records as rows, newest first. If the request names a supplier, returns only that supplier's records. */
export function newestRows<Kept extends BusinessRecord & { supplier: Supplier }, Row>(
  c: DemoContext,
  records: Kept[],
  rowOf: (record: Kept) => Row,
) {
  const wanted = c.req.query('proveedor')
  return records
    .filter(({ supplier }) => !wanted || supplier.id === wanted)
    .toReversed()
    .map(rowOf)
}

export const supplierRecordFields = ({ id, date, currency, supplier }: BusinessRecord & { supplier: Supplier }) => ({
  id,
  fecha: date,
  moneda: currency,
  supplierId: supplier.id,
  proveedorNombre: supplier.name,
})

export const supplierRow = (trade: Trade, supplier: Supplier): SupplierRow => ({
  id: supplier.id,
  nombre: supplier.name,
  cuit: supplier.taxId,
  condicionIva: typedVatConditions.get(supplier) ?? 'Responsable inscripto',
  email: supplier.email,
  telefono: supplier.phone,
  cbu: supplier.cbu,
  aliasCbu: supplier.alias,
  activo: supplier.active,
  saldoArsCentavos: supplierBalance(trade, supplier, 'ARS'),
  saldoUsdCentavos: supplierBalance(trade, supplier, 'USD'),
})

/** `owedCents` is the order's remaining debt. Advances to the supplier count as paid. */
export const orderRow = (order: Order, owedCents: number): PurchaseOrder => ({
  ...supplierRecordFields(order),
  numero: order.number,
  depositoNombre: order.warehouse.name,
  estado: order.state,
  totalCentavos: order.totalCents,
  pagadoCentavos: orderedCents(order) - owedCents,
  saldoCentavos: owedCents,
  notas: order.remarks,
  items: order.lines.map((line, index) => ({
    lineNo: index + 1,
    nombre: line.description,
    sku: line.product?.sku ?? '',
    cantidad: line.quantity,
    recibido: line.received,
    costoUnitarioCentavos: line.unitCents,
    subtotalCentavos: line.totalCents,
  })),
})

/** The amount includes the withholdings, because they reduce the debt to the supplier too. */
export const paymentRow = (payment: SupplierPayment): PaymentRow => ({
  ...supplierRecordFields(payment),
  orderId: payment.order?.id ?? null,
  orderNumero: payment.order?.number ?? null,
  medio: payment.method,
  montoCentavos: settledCents(payment),
  referencia: payment.reference,
})
