import { invoicingApi } from '#core/api/invoicing/invoicingApi.ts'
import { ActionButton, buttonVariants } from '#core/ui/Button.tsx'
import { DetailDrawer, DetailField, DetailFieldGrid, DetailSection } from '#kit/dialogs/DetailDrawer.tsx'
import { PdfPreview } from '#kit/pdf/PdfPreview.tsx'
import { formatDate } from '#locale/formatDates.ts'
import { ButtonRow } from '../parts/Form.tsx'
import type { CustomerVoucherRow } from './customerVoucherRow.ts'

const PdfLink = ({ pdf, children }: { pdf: string; children: string }) => (
  <a href={pdf} target="_blank" rel="noreferrer" className={buttonVariants()}>
    {children}
  </a>
)

type Props = {
  line: CustomerVoucherRow
  customerName: string
  canExport: boolean
  onInvoice: (id: string) => void
  onClose: () => void
}

export function CustomerVoucherDetail({ line, customerName, canExport, onInvoice, onClose }: Props) {
  const { invoice, type, number, date, currency, total, authorization } = line
  const pdf = invoice && canExport && invoicingApi.pdf(invoice.id)

  function openSheet() {
    onClose()
    onInvoice(line.id)
  }
  const footer = invoice && (
    <ButtonRow>
      {pdf && <PdfLink pdf={pdf}>Descargar PDF</PdfLink>}
      <ActionButton variant="dark" onClick={openSheet}>
        Abrir ficha completa
      </ActionButton>
    </ButtonRow>
  )

  return (
    <DetailDrawer
      open
      wide
      onOpenChange={onClose}
      title={`${type} · ${number}`}
      subtitle={`${customerName} · ${date}`}
      amount={total}
      footer={footer}
    >
      <DetailSection title={invoice ? 'Datos del comprobante' : 'Información de ARCA'}>
        <DetailFieldGrid>
          {!invoice && <DetailField label="Comprobante" value={`${type} ${number}`} mono />}
          <DetailField label="Fecha" value={date} mono />
          <DetailField label="Moneda" value={currency} />
          {!invoice && <DetailField label="Total" value={total} mono />}
          {(authorization || !invoice) && (
            <DetailField
              label="CAE"
              value={authorization || 'No informado'}
              copyValue={authorization}
              mono
              full={!invoice}
            />
          )}
          {invoice?.authorizationDue && (
            <DetailField label="Vencimiento CAE" value={formatDate(invoice.authorizationDue)} mono />
          )}
          {invoice?.notes && <DetailField label="Observaciones" value={invoice.notes} full />}
        </DetailFieldGrid>
      </DetailSection>
      {pdf && (
        <DetailSection title="Vista previa del PDF" action={<PdfLink pdf={pdf}>Abrir en pestaña nueva</PdfLink>}>
          <PdfPreview title={`${type} ${number}`} src={pdf} />
        </DetailSection>
      )}
    </DetailDrawer>
  )
}
