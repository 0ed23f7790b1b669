import { useQuery } from '@tanstack/react-query'
import type { Writes } from '../shared/page/useWrites.ts'
import { PurchaseOrderDrawer } from './orders/PurchaseOrderDrawer.tsx'
import { findRecord, type OpenRecord } from './parts/tabProps.ts'
import { SupplierPaymentDrawer } from './payments/SupplierPaymentDrawer.tsx'
import { ordersQuery, paymentsQuery, suppliersQuery } from './queries.ts'
import { SupplierDrawer } from './suppliers/SupplierDrawer.tsx'

type Props = { opened: OpenRecord; writes: Writes; onOpen: (next?: OpenRecord) => void }

/** Suppliers, orders and payments lead to each other, and each takes the place of the one before. */
export function PurchasesDrawer({ opened: { kind, id }, writes, onOpen }: Props) {
  const suppliers = useQuery(suppliersQuery)
  const orders = useQuery(ordersQuery)
  const payments = useQuery({ ...paymentsQuery, enabled: kind !== 'order' })
  const onClose = () => onOpen()

  if (kind === 'order') {
    const order = findRecord(orders, id)
    return order && <PurchaseOrderDrawer order={order} writes={writes} onClose={onClose} />
  }
  if (kind === 'payment') {
    const payment = findRecord(payments, id)
    return payment && <SupplierPaymentDrawer payment={payment} onOpen={onOpen} onClose={onClose} />
  }
  const supplier = findRecord(suppliers, id)
  return (
    supplier && (
      <SupplierDrawer supplier={supplier} orders={orders} payments={payments} onOpen={onOpen} onClose={onClose} />
    )
  )
}
