import { joinWithDots } from '#base/text.ts'
import { DetailDrawer, DetailField, DetailFieldGrid, DetailSection } from '#kit/dialogs/DetailDrawer.tsx'
import type { Columns } from '#kit/table/columns.ts'
import { formatDate } from '#locale/formatDates.ts'
import { centsToMoney, formatQuantity } from '../../shared/figures.ts'
import { RecordTable, TwoLineCell } from '../../shared/page/RecordTable.tsx'
import { useDrawerWriteResult } from '../../shared/page/useDrawerWriteResult.tsx'
import type { Writes } from '../../shared/page/useWrites.ts'
import { PURCHASE_ORDER_STATES } from '../labels.ts'
import { createMoneyColumn, StatePill } from '../parts/cells.tsx'
import { StepButtons, useAllowedSteps } from '../parts/steps.tsx'
import type { PurchaseOrder, PurchaseOrderLine } from '../records.ts'
import { PURCHASE_ORDER_STEPS } from './purchaseOrderSteps.ts'

type Line = PurchaseOrderLine & { id: string; moneda: string }

const LINE_COLUMNS: Columns<Line> = [
  {
    key: 'product',
    header: 'Producto',
    render: ({ nombre, sku }) => <TwoLineCell secondLine={sku}>{nombre}</TwoLineCell>,
  },
  { key: 'ordered', header: 'Cant.', align: 'right', render: ({ cantidad }) => formatQuantity(cantidad) },
  { key: 'received', header: 'Recibido', align: 'right', render: ({ recibido }) => formatQuantity(recibido) },
  createMoneyColumn('Costo unit.', 'costoUnitarioCentavos'),
  createMoneyColumn('Subtotal', 'subtotalCentavos'),
]

const NARROW_LINE_COLUMNS: Columns<Line> = [
  {
    key: 'product',
    header: 'Producto',
    render: ({ nombre, sku, cantidad, recibido }) => (
      <TwoLineCell
        secondLine={joinWithDots(sku, `Recibido ${formatQuantity(recibido)} de ${formatQuantity(cantidad)}`)}
      >
        {nombre}
      </TwoLineCell>
    ),
  },
  {
    key: 'subtotal',
    header: 'Subtotal',
    align: 'right',
    render: ({ subtotalCentavos, costoUnitarioCentavos, moneda }) => (
      <TwoLineCell secondLine={`${centsToMoney(costoUnitarioCentavos, moneda)} c/u`}>
        {centsToMoney(subtotalCentavos, moneda)}
      </TwoLineCell>
    ),
  },
]

type Props = { order: PurchaseOrder; writes: Writes; onClose: () => void }

export function PurchaseOrderDrawer({ order, writes, onClose }: Props) {
  const { proveedorNombre, moneda, notas } = order
  const steps = useAllowedSteps(PURCHASE_ORDER_STEPS)
  const outcome = useDrawerWriteResult(writes)
  const lines = (order.items ?? []).map((line) => ({ ...line, id: String(line.lineNo), moneda }))
  const day = formatDate(order.fecha)
  return (
    <DetailDrawer
      open
      wide
      onOpenChange={onClose}
      title={`Orden de compra #${order.numero}`}
      subtitle={joinWithDots(proveedorNombre, day)}
      badge={<StatePill states={PURCHASE_ORDER_STATES} state={order.estado} />}
      amount={centsToMoney(order.totalCentavos, moneda)}
      outcome={outcome}
      footer={
        (outcome || steps.some(({ isAvailable }) => isAvailable(order))) && (
          <StepButtons order={order} steps={steps} writes={writes} />
        )
      }
    >
      <DetailSection title="Datos de la orden">
        <DetailFieldGrid>
          <DetailField label="Proveedor" value={proveedorNombre} />
          <DetailField label="Depósito destino" value={order.depositoNombre} />
          <DetailField label="Fecha" value={day} mono />
          <DetailField label="Moneda" value={moneda} />
          <DetailField label="Pagado" value={centsToMoney(order.pagadoCentavos, moneda)} mono />
          <DetailField label="Saldo pendiente" value={centsToMoney(order.saldoCentavos, moneda)} mono />
          {notas && <DetailField label="Notas" value={notas} full />}
        </DetailFieldGrid>
      </DetailSection>
      {lines.length > 0 && (
        <DetailSection title={`Ítems (${lines.length})`}>
          <div className="-mx-3">
            <RecordTable label="Ítems" rows={lines} columns={LINE_COLUMNS} narrowColumns={NARROW_LINE_COLUMNS} />
          </div>
        </DetailSection>
      )}
    </DetailDrawer>
  )
}
