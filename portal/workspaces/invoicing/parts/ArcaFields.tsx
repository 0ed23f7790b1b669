import type { ArcaBillingRow } from '#core/api/invoicing/listRecords.ts'
import { DetailField, DetailFieldGrid } from '#kit/dialogs/DetailDrawer.tsx'
import { formatDate } from '#locale/formatDates.ts'
import { formatAmount } from '../invoice/amounts.ts'

type Props = {
  voucher: ArcaBillingRow
  /** The type and number of the voucher, with their label. */
  name: { label: string; value: string; copyValue?: string }
  counterparty: { label: string; value: string }
  documentLabel: string
}

/** The data of a voucher as ARCA has it. */
export function ArcaFields({ voucher, name, counterparty, documentLabel }: Props) {
  const { date, document, currency, totalCents, authorization } = voucher
  return (
    <DetailFieldGrid>
      <DetailField {...name} mono full />
      <DetailField label="Fecha" value={formatDate(date)} mono />
      <DetailField {...counterparty} />
      <DetailField label={documentLabel} value={document || undefined} copyValue={document} mono />
      <DetailField label="Moneda" value={currency} />
      <DetailField label="Total" value={formatAmount(totalCents, currency)} mono />
      <DetailField label="CAE" value={authorization || 'No informado'} copyValue={authorization} mono full />
    </DetailFieldGrid>
  )
}
