import { useState } from 'react'
import { LONG_NAME } from '#kit/samples.fixture.ts'
import { PurchasesTiles } from './PurchasesTiles.tsx'
import { PaymentOrderDetail } from './payment-orders/PaymentOrderDetail.tsx'
import { WithholdingRows } from './payment-orders/WithholdingRows.tsx'
import { createWithholdingRow } from './payment-orders/withholdings.ts'
import { IMPORTER, MILL, ORDER, samplePaymentOrder } from './purchases.fixture.ts'

export const TilesOfPurchases = () => (
  <div className="grid grid-cols-2 gap-4 lg:grid-cols-4">
    <PurchasesTiles orders={[ORDER]} suppliers={[MILL, IMPORTER]} />
    <PurchasesTiles orders={[]} suppliers={[]} />
    <PurchasesTiles />
  </div>
)

export function WithholdingsOfOrder() {
  const [rows, setRows] = useState([createWithholdingRow([])])
  return (
    <div className="@container">
      <WithholdingRows value={rows} onChange={setRows} gross={150_000} currency="ARS" />
    </div>
  )
}

export const RejectedPaymentOrder = () => (
  <div className="max-w-170 space-y-5.5">
    <PaymentOrderDetail
      order={samplePaymentOrder(4, 'rechazada', { proveedorNombre: LONG_NAME, motivoRechazo: LONG_NAME })}
    />
  </div>
)
