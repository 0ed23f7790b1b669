/*
 * Shows a voucher from ARCA in a drawer that is open exactly as long as it gets a row with a
 * voucher. It keeps no state of its own: the parent holds the row and has to clear it in
 * `onClose`, otherwise the drawer stays open.
 */
import { DetailDrawer, DetailSection } from '#kit/dialogs/DetailDrawer.tsx'
import { formatDate } from '#locale/formatDates.ts'
import { formatAmount } from '../invoice/amounts.ts'
import { ArcaFields } from '../parts/ArcaFields.tsx'
import { InvoiceStatePill } from '../parts/InvoiceStatePill.tsx'
import type { InvoiceListRow } from './listRows.ts'

export function ArcaVoucherDrawer({ row, onClose }: { row?: InvoiceListRow; onClose: () => void }) {
  // Covers both a closed drawer and a row that has no voucher. The drawer below is permanently
  // `open`, so returning null here is what closes it.
  if (!row?.voucher) return null
  const { voucher, type, number } = row
  return (
    <DetailDrawer
      open
      wide
      onOpenChange={onClose}
      title={`${type} · ${number}`}
      subtitle={`${row.customer} · ${formatDate(row.date)}`}
      badge={<InvoiceStatePill state={row.state} label={row.label} />}
      amount={formatAmount(row.amount, row.currency)}
    >
      <DetailSection title="Información de ARCA">
        <p className="-mt-3 mb-4 text-muted text-note">Comprobante emitido y consultado directamente desde ARCA.</p>
        <ArcaFields
          voucher={voucher}
          name={{ label: 'Comprobante', value: `${type} ${number}` }}
          counterparty={{ label: 'Cliente / Contraparte', value: voucher.customer || 'Sin identificar' }}
          documentLabel="Documento / CUIT"
        />
      </DetailSection>
    </DetailDrawer>
  )
}
