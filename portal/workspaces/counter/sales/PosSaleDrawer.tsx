import { useState } from 'react'
import { joinFacts } from '#base/text.ts'
import { DetailDrawer, DetailField, DetailFieldGrid, DetailSection } from '#kit/dialogs/DetailDrawer.tsx'
import type { Columns } from '#kit/table/columns.ts'
import { DataTable } from '#kit/table/DataTable.tsx'
import { formatDate } from '#locale/formatDates.ts'
import { centsToMoney, formatQuantity } from '../../shared/figures.ts'
import { WriteNotice } from '../../shared/page/Notices.tsx'
import { Stacked } from '../../shared/page/RecordTable.tsx'
import { AmountRow } from '../AmountRow.tsx'
import { isCompleted, methodWord, type PosSale } from '../records.ts'
import { InvoiceAction, SalePill, VoidAction } from './saleLooks.tsx'
import type { SaleActions } from './useSaleActions.ts'

type Props = { sale: PosSale; actions: SaleActions; onClose: () => void }

export function PosSaleDrawer({ sale, actions, onClose }: Props) {
  const { writes } = actions
  const money = (cents: number) => centsToMoney(cents, sale.moneda)
  // The page's notice lies under the veil: what is done from here is told here.
  const [acted, setActed] = useState(false)
  if (writes.busy && !acted) setActed(true)

  const columns: Columns<PosSale['items'][number]> = [
    { key: 'product', header: 'Producto', render: ({ nombre, sku }) => <Stacked under={sku}>{nombre}</Stacked> },
    { key: 'quantity', header: 'Cant.', align: 'right', render: ({ cantidad }) => formatQuantity(cantidad) },
    { key: 'price', header: 'P. unit.', align: 'right', render: (item) => money(item.precioUnitarioCentavos) },
    { key: 'amount', header: 'Subtotal', align: 'right', render: (item) => money(item.subtotalCentavos) },
  ]
  const amounts = { Subtotal: sale.subtotalCentavos, Descuento: sale.descuentoCentavos, Vuelto: sale.vueltoCentavos }

  return (
    <DetailDrawer
      open
      wide
      onOpenChange={onClose}
      title={`Venta #${sale.numero}`}
      subtitle={joinFacts(sale.clienteNombre, formatDate(sale.fecha))}
      badge={<SalePill sale={sale} />}
      amount={money(sale.totalCentavos)}
      footer={
        (sale.invoiceId || (actions.editable && isCompleted(sale))) && (
          <>
            <InvoiceAction
              sale={sale}
              actions={actions}
              label="Facturar ARCA"
              linkLabel="Ver comprobante en Facturación"
            />
            <VoidAction sale={sale} actions={actions} label="Anular venta" />
          </>
        )
      }
    >
      {(acted || writes.unread) && <WriteNotice writes={writes} />}
      <DetailSection title="Datos de la venta">
        <DetailFieldGrid>
          <DetailField label="Cliente" value={sale.clienteNombre} />
          <DetailField label="Documento / CUIT" value={sale.clienteDoc || null} copyValue={sale.clienteDoc} mono />
          <DetailField label="Fecha" value={formatDate(sale.fecha)} mono />
          <DetailField label="Atendido por" value={sale.actor || null} />
          {Object.entries(amounts).map(
            ([label, cents]) => cents > 0 && <DetailField key={label} label={label} value={money(cents)} mono />,
          )}
          {sale.notas && <DetailField label="Notas" value={sale.notas} full />}
        </DetailFieldGrid>
      </DetailSection>
      {sale.items?.length > 0 && (
        <DetailSection title={`Productos (${sale.items.length})`}>
          <DataTable label="Productos" columns={columns} rows={sale.items} rowKey={({ lineNo }) => lineNo} />
        </DetailSection>
      )}
      {sale.pagos?.length > 0 && (
        <DetailSection title="Medios de pago">
          <dl className="grid gap-2">
            {sale.pagos.map(({ payNo, medio, montoCentavos }) => (
              <AmountRow key={payNo} label={methodWord(medio)}>
                {money(montoCentavos)}
              </AmountRow>
            ))}
          </dl>
        </DetailSection>
      )}
    </DetailDrawer>
  )
}
