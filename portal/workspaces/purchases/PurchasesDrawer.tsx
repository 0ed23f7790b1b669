import { type UseQueryResult, useQuery } from '@tanstack/react-query'
import { DetailDrawer } from '#kit/dialogs/DetailDrawer.tsx'
import { ScreenState } from '#kit/loading/ScreenState.tsx'
import { useDrawerWriteResult } from '../shared/page/useDrawerWriteResult.tsx'
import type { Writes } from '../shared/page/useWrites.ts'
import { PurchaseOrderDrawer } from './orders/PurchaseOrderDrawer.tsx'
import { findRecord, type OpenRecord } from './parts/tabProps.ts'
import { SupplierPaymentDrawer } from './payments/SupplierPaymentDrawer.tsx'
import { paymentsQuery, purchaseOrdersQuery, suppliersQuery } from './queries.ts'
import { SupplierDrawer } from './suppliers/SupplierDrawer.tsx'

const TITLES = { supplier: 'Proveedor', order: 'Orden de compra', payment: 'Pago a proveedor' }

type LoadingProps = { title: string; list: UseQueryResult<unknown>; writes: Writes; onClose: () => void }

/**
 * Shows that the list which contains the record is loading or has failed to load. The tab behind the drawer may show
 * another list, and so would not report this.
 */
const LoadingDrawer = ({ title, list, writes, onClose }: LoadingProps) => (
  <DetailDrawer open onOpenChange={onClose} title={title} outcome={useDrawerWriteResult(writes)}>
    <ScreenState query={list}>{() => null}</ScreenState>
  </DetailDrawer>
)

type Props = { opened: OpenRecord; writes: Writes; onOpen: (next?: OpenRecord) => void }

/** The drawer of a supplier, an order or a payment. A link to another of these records opens it in the same place. */
export function PurchasesDrawer({ opened: { kind, id, editing }, writes, onOpen }: Props) {
  const suppliers = useQuery(suppliersQuery)
  const orders = useQuery(purchaseOrdersQuery)
  const payments = useQuery({ ...paymentsQuery, enabled: kind !== 'order' })
  const onClose = () => onOpen()

  const list = { supplier: suppliers, order: orders, payment: payments }[kind]
  if (!list.data) return <LoadingDrawer title={TITLES[kind]} list={list} writes={writes} onClose={onClose} />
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
      <SupplierDrawer
        supplier={supplier}
        editing={editing}
        writes={writes}
        orders={orders}
        payments={payments}
        onOpen={onOpen}
        onClose={onClose}
      />
    )
  )
}
