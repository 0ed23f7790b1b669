// Shifts and their sales. The totals of a shift are never stored, but calculated from its sales and cash movements.
import type { CashMovement, CashShift, PosPayment, PosSale } from '#workspaces/counter/records.ts'
import { sumOf } from '../../company/sums.ts'
import type { Product, Warehouse } from '../../company/trade/records.ts'

export type Shift = Pick<CashShift, 'id' | 'cajaNombre' | 'abiertoAt' | 'abiertoPor' | 'saldoInicialCentavos'> & {
  warehouse: Warehouse
  sales: PosSale[]
  movements: CashMovement[]
  closing?: Required<Pick<CashShift, 'cerradoAt' | 'cerradoPor' | 'efectivoContadoCentavos' | 'notasCierre'>>
}

export const salesOf = (shifts: Shift[]) => shifts.flatMap(({ sales }) => sales)

/** Returns the debts from sales on account that have no invoice yet. Current accounts do not show these debts. */
export const uninvoicedDebts = (shifts: Shift[]) =>
  salesOf(shifts).flatMap(({ estado, invoiceId, moneda, clienteNombre, pagos }) => {
    const cents = sumOf(pagos, ({ medio, montoCentavos }) => (medio === 'cta_cte' ? montoCentavos : 0))
    return cents && estado === 'completada' && !invoiceId ? { customer: clienteNombre, currency: moneda, cents } : []
  })

export function shiftRow({ warehouse, sales, movements, closing, ...opening }: Shift): CashShift {
  const completed = sales.filter(({ estado }) => estado === 'completada')
  const sumMovements = (kind: CashMovement['tipo']) =>
    sumOf(movements, (movement) => (movement.tipo === kind ? movement.montoCentavos : 0))
  // Subtract the change, which was paid out of the drawer.
  const totals: CashShift['totalesPorMedio'] = { efectivo: -sumOf(completed, (sale) => sale.vueltoCentavos) }
  for (const { medio, montoCentavos } of completed.flatMap(({ pagos }) => pagos))
    totals[medio] = (totals[medio] ?? 0) + montoCentavos
  const expected =
    opening.saldoInicialCentavos + (totals.efectivo ?? 0) + sumMovements('ingreso') - sumMovements('retiro')
  return {
    ...opening,
    notasCierre: '',
    ...closing,
    depositoNombre: warehouse.name,
    estado: closing ? 'cerrado' : 'abierto',
    moneda: 'ARS',
    totalVendidoCentavos: sumOf(completed, (sale) => sale.totalCentavos),
    cantidadVentas: completed.length,
    ingresosCajaCentavos: sumMovements('ingreso'),
    retirosCajaCentavos: sumMovements('retiro'),
    efectivoEsperadoCentavos: expected,
    diferenciaCentavos: closing && closing.efectivoContadoCentavos - expected,
    totalesPorMedio: totals,
  }
}

export type SoldLine = { product: Product; quantity: number; unitCents: number }

type SaleInput = Pick<PosSale, 'numero' | 'fecha' | 'actor'> & {
  lines: SoldLine[]
  payments: PosPayment[]
  discount?: number
  customer?: string
  document?: string
}

/** Returns a sale. Its change is negative if the payments are not enough. */
export function makeSale({ lines, payments, discount = 0, customer, document = '', ...head }: SaleInput): PosSale {
  const items = lines.map(({ product, quantity, unitCents }, index) => ({
    lineNo: index + 1,
    productId: product.id,
    sku: product.sku,
    nombre: product.name,
    cantidad: quantity,
    precioUnitarioCentavos: unitCents,
    subtotalCentavos: Math.round(Number((quantity * unitCents).toFixed(6))),
  }))
  const subtotal = sumOf(items, (item) => item.subtotalCentavos)
  const total = Math.max(0, subtotal - discount)
  return {
    ...head,
    id: `venta-${head.numero}`,
    clienteNombre: customer || 'Consumidor Final',
    clienteDoc: document,
    estado: 'completada',
    moneda: 'ARS',
    subtotalCentavos: subtotal,
    descuentoCentavos: subtotal - total,
    totalCentavos: total,
    vueltoCentavos: sumOf(payments, (payment) => payment.montoCentavos) - total,
    notas: '',
    invoiceId: null,
    items,
    pagos: payments.map((payment, index) => ({ ...payment, payNo: index + 1 })),
  }
}
