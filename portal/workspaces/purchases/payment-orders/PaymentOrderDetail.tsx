import { joinWithDots } from '#base/text.ts'
import { buttonVariants } from '#core/ui/Button.tsx'
import { DetailField, DetailFieldGrid, DetailSection } from '#kit/dialogs/DetailDrawer.tsx'
import type { Columns } from '#kit/table/columns.ts'
import { DataTable } from '#kit/table/DataTable.tsx'
import { DocumentTextIcon } from '#locale/brivokUiIcons.ts'
import { MISSING } from '#locale/formatNumbers.ts'
import { centsToMoney } from '../../shared/figures.ts'
import { PlainListItem } from '../../shared/page/PlainList.tsx'
import { SUPPLIER_PAYMENT_METHODS, WITHHOLDING_TYPES } from '../labels.ts'
import { createMoneyColumn } from '../parts/cells.tsx'
import { purchasesApi } from '../purchasesApi.ts'
import type { PaymentOrder, PaymentOrderItem, Withholding } from '../records.ts'

const VOUCHER_COLUMNS: Columns<PaymentOrderItem & { moneda: string }> = [
  {
    key: 'voucher',
    header: 'Comprobante',
    render: ({ comprobante, orderNumero }) => comprobante || (orderNumero ? `OC #${orderNumero}` : MISSING),
  },
  { key: 'description', header: 'Descripción', render: ({ descripcion }) => descripcion || MISSING },
  createMoneyColumn('Importe', 'montoCentavos'),
]

function WithholdingLine({ order, withholding }: { order: PaymentOrder; withholding: Withholding }) {
  const { id, tipo, jurisdiccion, baseCentavos, alicuotaBp, montoCentavos, certificadoNumero } = withholding
  return (
    <PlainListItem
      detail={joinWithDots(
        `Base ${centsToMoney(baseCentavos, order.moneda)}`,
        `Alícuota ${(alicuotaBp / 100).toFixed(2)} %`,
        certificadoNumero ? `Cert. ${certificadoNumero}` : 'Sin numerar',
      )}
      end={
        <>
          <span className="figures mr-1 font-semibold text-warn">{centsToMoney(montoCentavos, order.moneda)}</span>
          <a
            href={purchasesApi.certificadoRetencionUrl(order.id, id)}
            target="_blank"
            rel="noreferrer"
            className={buttonVariants({ size: 'sm' })}
          >
            <DocumentTextIcon />
            Certificado
          </a>
        </>
      }
    >
      {joinWithDots(WITHHOLDING_TYPES[tipo], jurisdiccion)}
    </PlainListItem>
  )
}

export function PaymentOrderDetail({ order }: { order: PaymentOrder }) {
  const { moneda, proveedorCuit, proveedorCbu, pagadoPor, motivoRechazo } = order
  const vouchers = (order.items ?? []).map((item) => ({ ...item, moneda }))
  const withholdings = order.retenciones ?? []
  return (
    <>
      <DetailSection title="Resumen y auditoría">
        <DetailFieldGrid>
          <DetailField label="Proveedor" value={order.proveedorNombre} />
          <DetailField label="CUIT" value={proveedorCuit || null} copyValue={proveedorCuit} mono />
          <DetailField label="CBU destino" value={proveedorCbu || 'Sin CBU'} copyValue={proveedorCbu} mono />
          <DetailField label="Medio de pago" value={SUPPLIER_PAYMENT_METHODS[order.medio]} />
          <DetailField label="Bruto" value={centsToMoney(order.brutoCentavos, moneda)} mono />
          <DetailField label="Retenciones" value={centsToMoney(order.retencionesCentavos, moneda)} mono />
          <DetailField label="Neto a pagar" value={centsToMoney(order.netoCentavos, moneda)} mono />
          <DetailField label="Doble control" value={order.requiereDobleControl ? 'Obligatorio' : 'Opcional'} />
          <DetailField label="Creada por" value={order.creadoPor || null} />
          <DetailField label="Aprobada por" value={order.aprobadoPor || 'Pendiente'} />
          {pagadoPor && <DetailField label="Pagada por" value={pagadoPor} />}
          {motivoRechazo && <DetailField label="Motivo de rechazo" value={motivoRechazo} full />}
        </DetailFieldGrid>
      </DetailSection>
      <DetailSection title={`Comprobantes incluidos (${vouchers.length})`}>
        <DataTable
          label="Comprobantes"
          rows={vouchers}
          columns={VOUCHER_COLUMNS}
          rowKey={({ lineNo }) => lineNo}
          className="-mx-3"
        />
      </DetailSection>
      <DetailSection title={`Retenciones practicadas (${withholdings.length})`}>
        {withholdings.length ? (
          <ul className="-mt-2 divide-y">
            {withholdings.map((withholding) => (
              <WithholdingLine key={withholding.id} order={order} withholding={withholding} />
            ))}
          </ul>
        ) : (
          <p className="text-muted">Esta orden de pago no tiene retenciones aplicadas.</p>
        )}
      </DetailSection>
    </>
  )
}
