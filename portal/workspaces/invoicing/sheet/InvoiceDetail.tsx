import { joinWithDots } from '#base/text.ts'
import type { Invoice } from '#core/api/invoicing/invoiceRecords.ts'
import { formatDate } from '#locale/formatDates.ts'
import { trimmedText } from '#messages/cards/parts/cardValues.ts'
import { formatAmount } from '../invoice/amounts.ts'
import { formatCurrencyWithRate, formatRate } from '../invoice/vouchers.ts'
import { LabeledValue, TotalRow } from '../parts/LabeledValue.tsx'
import { type InvoiceSummary, itemVatLabel, textsBelowItems } from './invoiceSummary.ts'

type Props = { invoice: Invoice; summary: InvoiceSummary }

const PartyDetails = (party: { label: string; name: string; document?: string; address?: string }) => (
  <LabeledValue label={party.label}>
    <p className="font-semibold text-card">{party.name}</p>
    <p className="text-muted text-note">{party.document}</p>
    <p className="text-muted text-note">{party.address}</p>
  </LabeledValue>
)

const FIGURE_CELL = 'figures whitespace-nowrap pl-4 text-right'
// In a narrow card, quantity and price are shown below the description instead, so that the amount stays visible.
const WIDE_ONLY_FIGURE_CELL = `${FIGURE_CELL} @max-lg:hidden`

function ItemsTable({ invoice: { items, totals, currency }, summary }: Props) {
  return (
    <table className="w-full text-compact [&_td]:py-2.5 [&_td]:align-top [&_th]:pb-2 [&_tr]:border-b">
      <thead className="text-caption text-muted [&_th]:font-medium">
        <tr>
          <th className="w-full text-left">Concepto</th>
          <th className={WIDE_ONLY_FIGURE_CELL}>Cant.</th>
          <th className={WIDE_ONLY_FIGURE_CELL}>Precio</th>
          <th className={FIGURE_CELL}>Importe</th>
        </tr>
      </thead>
      <tbody>
        {[...items.entries()].map(([index, item]) => {
          const quantity = String(item.quantity).replace('.', ',')
          const price = formatAmount(item.unitPriceCents, currency)
          return (
            <tr key={index}>
              <td className="wrap-anywhere">
                {trimmedText(item.description)}
                <p className="figures @lg:hidden text-caption">{`${quantity} × ${price}`}</p>
                <p className="text-caption text-muted">
                  {joinWithDots(
                    itemVatLabel(item, summary.voucher.letter),
                    item.discountBp && `Desc. ${formatRate(item.discountBp)}`,
                  )}
                </p>
              </td>
              <td className={WIDE_ONLY_FIGURE_CELL}>{quantity}</td>
              <td className={WIDE_ONLY_FIGURE_CELL}>{price}</td>
              <td className={`${FIGURE_CELL} font-semibold`}>
                {formatAmount(totals?.lines?.[index]?.totalCents, currency)}
              </td>
            </tr>
          )
        })}
      </tbody>
    </table>
  )
}

function InvoiceFooter({ invoice }: Pick<Props, 'invoice'>) {
  const { sourceTotalCents, notes, currency } = invoice
  return (
    <div className="wrap-anywhere grid gap-1.5 border-t pt-4 text-muted text-note empty:hidden">
      {textsBelowItems(invoice).map((text) => (
        <p key={text}>{text}</p>
      ))}
      {sourceTotalCents != null && (
        <p>{`Total del documento de origen: ${formatAmount(sourceTotalCents, currency)}`}</p>
      )}
      {notes && (
        <p className="whitespace-pre-line rounded-control bg-soft px-3.5 py-2.5 text-ink">{trimmedText(notes)}</p>
      )}
    </div>
  )
}

/** The content of the printed invoice: issuer and customer, dates, lines, totals and remarks. */
export function InvoiceDetail({ invoice, summary }: Props) {
  const { customer, totals, paymentDue } = invoice
  const { issuer } = summary
  const sums = Object.entries({
    'Neto gravado': totals?.netCents,
    IVA: totals?.vatCents,
    Exento: totals?.exemptCents,
    'No gravado': totals?.untaxedCents,
    'Otros impuestos': totals?.taxCents,
  }).filter(([, cents]) => cents)

  return (
    <>
      <dl className="grid @lg:grid-cols-2 grid-cols-1 gap-3">
        <PartyDetails
          label="Emisor"
          name={issuer?.name ?? 'Sin emisor'}
          document={issuer?.cuit && `CUIT ${issuer.cuit}`}
          address={issuer?.address}
        />
        <PartyDetails
          label="Cliente"
          name={summary.customerName}
          document={customer?.documentNumber && `Documento ${customer.documentNumber}`}
          address={customer?.address}
        />
      </dl>
      <dl className="figures grid @xl:grid-cols-4 grid-cols-2 gap-3 rounded-control bg-soft px-3.5 py-2.5">
        <LabeledValue label="Emisión">{formatDate(invoice.date)}</LabeledValue>
        <LabeledValue label="Vencimiento">{paymentDue ? formatDate(paymentDue) : 'Sin informar'}</LabeledValue>
        <LabeledValue label="Moneda">{formatCurrencyWithRate(invoice)}</LabeledValue>
        <LabeledValue label="Total">{summary.total}</LabeledValue>
      </dl>
      <ItemsTable invoice={invoice} summary={summary} />
      <dl className="ml-auto grid @lg:w-80 w-full gap-1.5 text-compact">
        {sums.map(([label, cents]) => (
          <TotalRow key={label} label={label}>
            {formatAmount(cents, invoice.currency)}
          </TotalRow>
        ))}
        <TotalRow label="Total">
          <span className="text-figure">{summary.total}</span>
        </TotalRow>
      </dl>
      <InvoiceFooter invoice={invoice} />
    </>
  )
}
