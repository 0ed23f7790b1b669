// The payment orders. Each one pays a single voucher.
import { withholdingAmount } from '#workspaces/purchases/payment-orders/withholdings.ts'
import type { NewWithholding, PaymentOrder as PaymentOrderRow } from '#workspaces/purchases/records.ts'
import type { User } from '../../accounts.ts'
import { sumOf } from '../../company/sums.ts'
import type { BusinessRecord, Supplier } from '../../company/trade/records.ts'
import type { Order, PaymentMethod } from '../../company/trade/transactions.ts'
import { supplierRecordFields } from './views.ts'

export type PaymentOrder = BusinessRecord & {
  number: number
  state: PaymentOrderRow['estado']
  supplier: Supplier
  order: Order | null
  voucher: string
  description: string
  grossCents: number
  withholdings: NewWithholding[]
  method: PaymentMethod
  reference: string
  dualControl: boolean
  author: Pick<User, 'username' | 'name'>
  approvedBy?: string
  rejection?: string
  /** The payment order's withholding certificates are numbered from `firstCertificate` on. */
  paid?: { by: string; date: string; firstCertificate: number }
}

export function addPaymentOrder(orders: PaymentOrder[], fields: Omit<PaymentOrder, 'id' | 'number'>): PaymentOrder {
  const number = orders.length + 1
  const order = { ...fields, id: `op-${number}`, number }
  orders.push(order)
  return order
}

const computeWithholdingCents = ({ baseCentavos, alicuotaBp, minimoNoImponibleCentavos }: NewWithholding) =>
  withholdingAmount(baseCentavos, alicuotaBp, minimoNoImponibleCentavos)

export const sumWithheldCents = ({ withholdings }: Pick<PaymentOrder, 'withholdings'>) =>
  sumOf(withholdings, computeWithholdingCents)
export const netCents = (order: PaymentOrder) => order.grossCents - sumWithheldCents(order)

export function markPaymentOrderPaid(orders: PaymentOrder[], order: PaymentOrder, by: string, date: string) {
  const numbered = sumOf(orders, ({ paid, withholdings }) => (paid ? withholdings.length : 0))
  order.paid = { by, date, firstCertificate: numbered + 1 }
  order.state = 'pagada'
}

export const withholdingRows = ({ withholdings, paid }: PaymentOrder) =>
  withholdings.map((withholding, index) => ({
    ...withholding,
    id: `ret-${index + 1}`,
    montoCentavos: computeWithholdingCents(withholding),
    certificadoNumero: paid ? `0001-${String(paid.firstCertificate + index).padStart(8, '0')}` : '',
  }))

export const paymentOrderRow = (order: PaymentOrder): PaymentOrderRow => ({
  ...supplierRecordFields(order),
  numero: order.number,
  proveedorCuit: order.supplier.taxId,
  proveedorCbu: order.supplier.cbu,
  medio: order.method,
  referencia: order.reference,
  estado: order.state,
  requiereDobleControl: order.dualControl,
  brutoCentavos: order.grossCents,
  retencionesCentavos: sumWithheldCents(order),
  netoCentavos: netCents(order),
  creadoPor: order.author.name,
  aprobadoPor: order.approvedBy ?? '',
  pagadoPor: order.paid?.by ?? '',
  motivoRechazo: order.rejection ?? '',
  items: [
    {
      lineNo: 1,
      comprobante: order.voucher,
      orderNumero: order.order?.number ?? null,
      descripcion: order.description,
      montoCentavos: order.grossCents,
    },
  ],
  retenciones: withholdingRows(order),
})
