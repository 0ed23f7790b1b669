/*
 * Shows one supplier in a drawer: the stored details or the edit form, followed by the supplier's
 * orders and payments. The `editing` prop decides between details and form, so the buttons here
 * ask for a change through `onOpen` instead of setting local state. While the form is mounted, it
 * puts its leave check into a ref that the drawer holds. Closing the drawer or opening a document
 * goes through that check first, so typed changes are not dropped without asking.
 */
import type { UseQueryResult } from '@tanstack/react-query'
import { useRef } from 'react'
import { joinWithDots } from '#base/text.ts'
import { useCan } from '#core/access.ts'
import { ActionButton } from '#core/ui/Button.tsx'
import { Pill } from '#core/ui/Pill.tsx'
import { DetailDrawer, DetailField, DetailFieldGrid, DetailSection } from '#kit/dialogs/DetailDrawer.tsx'
import type { ConfirmLeaving } from '#kit/fields/useLeaveCheck.ts'
import { formatDate } from '#locale/formatDates.ts'
import { centsToMoney } from '../../shared/figures.ts'
import { useDrawerWriteResult } from '../../shared/page/useDrawerWriteResult.tsx'
import type { Writes } from '../../shared/page/useWrites.ts'
import { allocationLabel, PURCHASE_ORDER_STATES, SUPPLIER_PAYMENT_METHODS } from '../labels.ts'
import { StatePill } from '../parts/cells.tsx'
import type { OpenRecord } from '../parts/tabProps.ts'
import type { PurchaseOrder, Supplier, SupplierPayment } from '../records.ts'
import { SupplierDocuments } from './SupplierDocuments.tsx'
import { SupplierForm } from './SupplierForm.tsx'

/**
 * Picks the single amount for the drawer's header, without adding currencies. Dollars appear only
 * if no pesos are owed: pesos 0 and dollars 150000 give 150000 cents in USD, while pesos 10000 and
 * dollars 150000 give 10000 cents in ARS. A negative peso balance counts as 0 here; the "Saldo
 * ARS" field below still shows the real figure.
 */
function formatOwed({ saldoArsCentavos: pesos, saldoUsdCentavos: dollars }: Supplier) {
  return pesos <= 0 && dollars > 0 ? centsToMoney(dollars, 'USD') : centsToMoney(pesos < 0 ? 0 : pesos, 'ARS')
}

/**
 * Adds a remark only while something is unpaid. An order with a total of 100000 and a balance of
 * 40000 cents shows both; with a balance of 0 or less, `remark` is false.
 */
const describeOrder = ({ numero, estado, fecha, moneda, ...order }: PurchaseOrder) => ({
  name: (
    <>
      OC #{numero} <StatePill states={PURCHASE_ORDER_STATES} state={estado} />
    </>
  ),
  detail: joinWithDots(formatDate(fecha), order.depositoNombre),
  amount: centsToMoney(order.totalCentavos, moneda),
  remark: order.saldoCentavos > 0 && (
    <span className="text-warn">{`Saldo ${centsToMoney(order.saldoCentavos, moneda)}`}</span>
  ),
})

/**
 * Sets no remark, since a payment has no open balance of its own.
 */
const describePayment = (payment: SupplierPayment) => ({
  name: SUPPLIER_PAYMENT_METHODS[payment.medio],
  detail: joinWithDots(formatDate(payment.fecha), allocationLabel(payment)),
  amount: centsToMoney(payment.montoCentavos, payment.moneda),
})

type Props = {
  supplier: Supplier
  /**
   * Chooses the form over the read-only details. It comes from the caller, so it changes only when
   * the caller reacts to `onOpen`.
   */
  editing?: boolean
  writes: Writes
  orders: UseQueryResult<PurchaseOrder[]>
  payments: UseQueryResult<SupplierPayment[]>
  onOpen: (record: OpenRecord) => void
  onClose: () => void
}

export function SupplierDrawer({ supplier, editing, writes, orders, payments, onOpen, onClose }: Props) {
  const editable = useCan()('editar_datos')
  // Reopens the same supplier with the other mode. It does not run the leave check: the form asks
  // before it calls `onCancel`, and it has reset its draft before it calls `onSaved`.
  const setEditing = (isEditing: boolean) => onOpen({ kind: 'supplier', id: supplier.id, editing: isEditing })
  // Filled by `SupplierForm` while it is mounted, and null again once it unmounts.
  const leaveFormRef = useRef<ConfirmLeaving>(null)
  // Without a mounted form there is nothing to lose, so the action runs at once. Otherwise the
  // form's check receives the action and decides whether it goes ahead.
  const leaveForm = (continueWith: () => void) =>
    leaveFormRef.current ? leaveFormRef.current(continueWith) : continueWith()
  const { nombre, cuit, email, telefono, cbu, aliasCbu, notas } = supplier
  return (
    <DetailDrawer
      open
      wide
      onOpenChange={() => leaveForm(onClose)}
      outcome={useDrawerWriteResult(writes)}
      title={nombre}
      subtitle={cuit ? `CUIT ${cuit}` : 'Sin CUIT registrado'}
      badge={supplier.activo ? <Pill tone="ok">Activo</Pill> : <Pill>Inactivo</Pill>}
      amount={formatOwed(supplier)}
    >
      {editing ? (
        <SupplierForm
          supplier={supplier}
          writes={writes}
          leaveFormRef={leaveFormRef}
          onCancel={() => setEditing(false)}
          onSaved={() => setEditing(false)}
        />
      ) : (
        <DetailSection
          title="Datos del proveedor"
          action={
            editable && (
              <ActionButton type="button" onClick={() => setEditing(true)}>
                Editar
              </ActionButton>
            )
          }
        >
          <DetailFieldGrid>
            <DetailField label="Razón social" value={nombre} full />
            <DetailField label="CUIT" value={cuit || null} copyValue={cuit} mono />
            <DetailField label="Condición IVA" value={supplier.condicionIva || null} />
            <DetailField label="Correo" value={email || null} copyValue={email} />
            <DetailField label="Teléfono" value={telefono || null} copyValue={telefono} />
            <DetailField label="CBU" value={cbu || null} copyValue={cbu} mono />
            <DetailField label="Alias CBU" value={aliasCbu || null} copyValue={aliasCbu} />
            <DetailField label="Saldo ARS" value={centsToMoney(supplier.saldoArsCentavos, 'ARS')} mono />
            <DetailField label="Saldo USD" value={centsToMoney(supplier.saldoUsdCentavos, 'USD')} mono />
            {notas && <DetailField label="Notas" value={notas} full />}
          </DetailFieldGrid>
        </DetailSection>
      )}
      <SupplierDocuments
        title="Órdenes de compra"
        empty="Sin órdenes de compra registradas para este proveedor."
        supplierId={supplier.id}
        query={orders}
        describe={describeOrder}
        onOpen={(id) => leaveForm(() => onOpen({ kind: 'order', id }))}
      />
      <SupplierDocuments
        title="Pagos realizados"
        empty="Sin pagos registrados para este proveedor."
        supplierId={supplier.id}
        query={payments}
        describe={describePayment}
        onOpen={(id) => leaveForm(() => onOpen({ kind: 'payment', id }))}
      />
    </DetailDrawer>
  )
}
