import { joinWithDots } from '#base/text.ts'
import { DetailDrawer, DetailField, DetailFieldGrid, DetailSection } from '#kit/dialogs/DetailDrawer.tsx'
import type { Columns } from '#kit/table/columns.ts'
import { formatRecordedDay } from '#locale/formatDates.ts'
import type { Cents } from '#locale/money.ts'
import { centsToMoney, formatQuantity } from '../../shared/figures.ts'
import { RecordTable, TwoLineCell } from '../../shared/page/RecordTable.tsx'
import { useDrawerWriteResult } from '../../shared/page/useDrawerWriteResult.tsx'
import { AmountRow } from '../AmountRow.tsx'
import { isSaleCompleted, type PosSale, paymentMethodLabel } from '../records.ts'
import { InvoiceAction, SaleStatePill, VoidAction } from './saleControls.tsx'
import type { SaleActions } from './useSaleActions.ts'

type Line = PosSale['items'][number] & { id: string }

type Props = { sale: PosSale; actions: SaleActions; onClose: () => void }

export function PosSaleDrawer({ sale, actions, onClose }: Props) {
  const outcome = useDrawerWriteResult(actions.writes)
  const formatAmount = (cents: Cents) => centsToMoney(cents, sale.moneda)

  const columns: Columns<Line> = [
    {
      key: 'product',
      header: 'Producto',
      render: ({ nombre, sku }) => <TwoLineCell secondLine={sku}>{nombre}</TwoLineCell>,
    },
    { key: 'quantity', header: 'Cant.', align: 'right', render: ({ cantidad }) => formatQuantity(cantidad) },
    { key: 'price', header: 'P. unit.', align: 'right', render: (item) => formatAmount(item.precioUnitarioCentavos) },
    { key: 'amount', header: 'Subtotal', align: 'right', render: (item) => formatAmount(item.subtotalCentavos) },
  ]
  const narrowColumns: Columns<Line> = [
    {
      key: 'product',
      header: 'Producto',
      render: ({ nombre, sku, cantidad }) => (
        <TwoLineCell secondLine={joinWithDots(sku, `Cant. ${formatQuantity(cantidad)}`)}>{nombre}</TwoLineCell>
      ),
    },
    {
      key: 'amount',
      header: 'Subtotal',
      align: 'right',
      render: ({ subtotalCentavos, precioUnitarioCentavos }) => (
        <TwoLineCell secondLine={`${formatAmount(precioUnitarioCentavos)} c/u`}>
          {formatAmount(subtotalCentavos)}
        </TwoLineCell>
      ),
    },
  ]
  const lines = (sale.items ?? []).map((line) => ({ ...line, id: String(line.lineNo) }))
  const amounts = { Subtotal: sale.subtotalCentavos, Descuento: sale.descuentoCentavos, Vuelto: sale.vueltoCentavos }

  return (
    <DetailDrawer
      open
      wide
      onOpenChange={onClose}
      title={`Venta #${sale.numero}`}
      subtitle={joinWithDots(sale.clienteNombre, formatRecordedDay(sale.fecha))}
      badge={<SaleStatePill sale={sale} />}
      amount={formatAmount(sale.totalCentavos)}
      outcome={outcome}
      footer={
        (outcome || sale.invoiceId || (actions.editable && isSaleCompleted(sale))) && (
          <>
            <VoidAction inFooter sale={sale} actions={actions} label="Anular venta" />
            <InvoiceAction
              inFooter
              sale={sale}
              actions={actions}
              label="Facturar ARCA"
              linkLabel="Ver comprobante en Facturación"
            />
          </>
        )
      }
    >
      <DetailSection title="Datos de la venta">
        <DetailFieldGrid>
          <DetailField label="Cliente" value={sale.clienteNombre} />
          <DetailField label="Documento / CUIT" value={sale.clienteDoc || null} copyValue={sale.clienteDoc} mono />
          <DetailField label="Fecha" value={formatRecordedDay(sale.fecha)} mono />
          <DetailField label="Atendido por" value={sale.actor || null} />
          {Object.entries(amounts).map(
            ([label, cents]) => cents > 0 && <DetailField key={label} label={label} value={formatAmount(cents)} mono />,
          )}
          {sale.notas && <DetailField label="Notas" value={sale.notas} full />}
        </DetailFieldGrid>
      </DetailSection>
      {lines.length > 0 && (
        <DetailSection title={`Productos (${lines.length})`}>
          <div className="-mx-3">
            <RecordTable label="Productos" rows={lines} columns={columns} narrowColumns={narrowColumns} />
          </div>
        </DetailSection>
      )}
      {sale.pagos?.length > 0 && (
        <DetailSection title="Medios de pago">
          <dl className="grid gap-2">
            {sale.pagos.map(({ payNo, medio, montoCentavos }) => (
              <AmountRow key={payNo} label={paymentMethodLabel(medio)}>
                {formatAmount(montoCentavos)}
              </AmountRow>
            ))}
          </dl>
        </DetailSection>
      )}
    </DetailDrawer>
  )
}
