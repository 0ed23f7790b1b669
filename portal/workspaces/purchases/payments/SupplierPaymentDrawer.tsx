import { joinWithDots } from '#base/text.ts'
import { Button } from '#core/ui/Button.tsx'
import { Pill } from '#core/ui/Pill.tsx'
import { DetailDrawer, DetailField, DetailFieldGrid, DetailSection } from '#kit/dialogs/DetailDrawer.tsx'
import { formatDate } from '#locale/formatDates.ts'
import { centsToMoney } from '../../shared/figures.ts'
import { SUPPLIER_PAYMENT_METHODS } from '../labels.ts'
import type { OpenRecord } from '../parts/tabProps.ts'
import type { SupplierPayment } from '../records.ts'

type Props = { payment: SupplierPayment; onOpen: (record: OpenRecord) => void; onClose: () => void }

export function SupplierPaymentDrawer({ payment, onOpen, onClose }: Props) {
  const { proveedorNombre, moneda, orderId, orderNumero, referencia } = payment
  const day = formatDate(payment.fecha)
  const method = SUPPLIER_PAYMENT_METHODS[payment.medio]
  const amount = centsToMoney(payment.montoCentavos, moneda)
  return (
    <DetailDrawer
      open
      onOpenChange={onClose}
      title={`Pago a ${proveedorNombre}`}
      subtitle={joinWithDots(day, method)}
      badge={<Pill tone="ok">{moneda}</Pill>}
      amount={amount}
      footer={
        <>
          <Button onClick={() => onOpen({ kind: 'supplier', id: payment.supplierId })}>Ver proveedor</Button>
          {orderId && <Button onClick={() => onOpen({ kind: 'order', id: orderId })}>Ver OC #{orderNumero}</Button>}
        </>
      }
    >
      <DetailSection title="Detalle del pago">
        <DetailFieldGrid>
          <DetailField label="Fecha" value={day} mono />
          <DetailField label="Proveedor" value={proveedorNombre} />
          <DetailField label="Medio de pago" value={method} />
          <DetailField label="Moneda" value={moneda} />
          <DetailField label="Importe" value={amount} mono />
          <DetailField label="Imputación" value={orderId ? `Orden de compra #${orderNumero}` : 'Pago a cuenta'} />
          <DetailField label="Referencia" value={referencia || null} copyValue={referencia} full />
        </DetailFieldGrid>
      </DetailSection>
    </DetailDrawer>
  )
}
