import { type UseQueryResult, useQuery } from '@tanstack/react-query'
import { DetailDrawer } from '#kit/dialogs/DetailDrawer.tsx'
import { ScreenState } from '#kit/loading/ScreenState.tsx'
import { currentData } from '../shared/page/reading.ts'
import { useDrawerOutcome } from '../shared/page/useDrawerOutcome.tsx'
import type { Writes } from '../shared/page/useWrites.ts'
import { PurchaseOrderDrawer } from './orders/PurchaseOrderDrawer.tsx'
import { findRecord, type OpenRecord } from './parts/tabProps.ts'
import { SupplierPaymentDrawer } from './payments/SupplierPaymentDrawer.tsx'
import { ordersQuery, paymentsQuery, suppliersQuery } from './queries.ts'
import { SupplierDrawer } from './suppliers/SupplierDrawer.tsx'

const TITLES = { supplier: 'Proveedor', order: 'Orden de compra', payment: 'Pago a proveedor' }

type UnreadProps = { title: string; list: UseQueryResult<unknown>; writes: Writes; onClose: () => void }

/** The record's list may be that of another tab: then nothing else in sight tells that it failed. */
const UnreadRecord = ({ title, list, writes, onClose }: UnreadProps) => (
  <DetailDrawer open onOpenChange={onClose} title={title} outcome={useDrawerOutcome(writes)}>
    <ScreenState query={list}>{() => null}</ScreenState>
  </DetailDrawer>
)

type Props = { opened: OpenRecord; writes: Writes; onOpen: (next?: OpenRecord) => void }

/** Suppliers, orders and payments lead to each other, and each takes the place of the one before. */
export function PurchasesDrawer({ opened: { kind, id, editing }, writes, onOpen }: Props) {
  const suppliers = useQuery(suppliersQuery)
  const orders = useQuery(ordersQuery)
  const payments = useQuery({ ...paymentsQuery, enabled: kind !== 'order' })
  const onClose = () => onOpen()

  const list = { supplier: suppliers, order: orders, payment: payments }[kind]
  // What is typed into a form outlasts a reading that fails.
  if (!(editing ? list.data : currentData<unknown>(list)))
    return <UnreadRecord title={TITLES[kind]} list={list} writes={writes} onClose={onClose} />
  if (kind === 'order') {
    const order = findRecord(orders, id)
    return order && <PurchaseOrderDrawer order={order} writes={writes} onClose={onClose} />
  }
  if (kind === 'payment') {
    const payment = findRecord(payments, id)
    return payment && <SupplierPaymentDrawer payment={payment} onOpen={onOpen} onClose={onClose} />
  }
  const supplier = suppliers.data?.find((one) => one.id === id)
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
