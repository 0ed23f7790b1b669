import { type UseQueryResult, useQuery } from '@tanstack/react-query'
import { DetailDrawer } from '#kit/dialogs/DetailDrawer.tsx'
import { ScreenState } from '#kit/loading/ScreenState.tsx'
import { useDrawerWriteNotice } from '../shared/page/useDrawerWriteNotice.tsx'
import type { Writes } from '../shared/page/useWrites.ts'
import { PurchaseOrderDrawer } from './orders/PurchaseOrderDrawer.tsx'
import { findRecord, type OpenRecord } from './parts/tabProps.ts'
import { SupplierPaymentDrawer } from './payments/SupplierPaymentDrawer.tsx'
import { ordersQuery, paymentsQuery, suppliersQuery } from './queries.ts'
import { SupplierDrawer } from './suppliers/SupplierDrawer.tsx'

const TITLES = { supplier: 'Proveedor', order: 'Orden de compra', payment: 'Pago a proveedor' }

type LoadingProps = { title: string; list: UseQueryResult<unknown>; writes: Writes; onClose: () => void }

/**
 * Replaces the record's drawer while its list is loading or has failed. The tab behind it may use another list, and
 * would not show either state.
 */
const LoadingDrawer = ({ title, list, writes, onClose }: LoadingProps) => (
  <DetailDrawer open onOpenChange={onClose} title={title} outcome={useDrawerWriteNotice(writes)}>
    <ScreenState query={list}>{() => null}</ScreenState>
  </DetailDrawer>
)

type Props = { opened: OpenRecord; writes: Writes; onOpen: (next?: OpenRecord) => void }

/** Suppliers, orders and payments link to each other. Opening one replaces the drawer of the previous one. */
export function PurchasesDrawer({ opened: { kind, id, editing }, writes, onOpen }: Props) {
  const suppliers = useQuery(suppliersQuery)
  const orders = useQuery(ordersQuery)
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
