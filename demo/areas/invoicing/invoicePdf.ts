import { joinFacts } from '#base/text.ts'
import type { InvoiceDesign } from '#core/api/invoicing/setupRecords.ts'
import { formatDate } from '#locale/formatDates.ts'
import { formatCents, formatNumber } from '#locale/formatNumbers.ts'
import type { Invoice } from '../../company/trade/papers.ts'
import { voucherNumber, voucherType } from '../../company/trade/vouchers.ts'
import { writePdfReport } from '../../files/write/pdfReport.ts'
import { invoiceView } from './views.ts'

/** "Factura A 00003-00002601". */
export const invoiceName = (invoice: Invoice) =>
  `${voucherType(invoice.type)?.name ?? 'Comprobante'} ${voucherNumber(invoice) || 'sin emitir'}`

export function invoicePdf(invoice: Invoice, design?: InvoiceDesign): Uint8Array {
  const { issuer, customer, currency, cae, incomplete } = invoice
  const money = (cents: number | null) => formatCents(cents, currency, 'Pendiente')
  const total = (name: string, cents: number) => [name, '', '', money(incomplete ? null : cents)]
  const taxCents = invoiceView(invoice).totals?.taxCents ?? 0
  const valid = cae && invoice.mode === 'production'
  return writePdfReport({
    color: design?.color,
    footer: design?.footer.replace(/\s*\n\s*/g, ' · '),
    title: invoiceName(invoice),
    subtitle: joinFacts(
      issuer.name,
      `CUIT ${issuer.taxId}`,
      formatDate(invoice.date),
      invoice.due > invoice.date && `Vence ${formatDate(invoice.due)}`,
      valid ? `CAE ${cae}` : 'Sin validez fiscal',
    ),
    columns: [
      [joinFacts(customer.name, customer.id && customer.taxId), 56],
      ['Cantidad', 330],
      ['Precio', 385],
      ['Importe', 480],
    ],
    rows: [
      ...invoice.lines.map(({ description, quantity, unitCents, netCents }) => [
        description.slice(0, 56),
        formatNumber(quantity, 6),
        money(unitCents),
        money(unitCents === null ? null : netCents),
      ]),
      total('Subtotal', invoice.netCents - taxCents),
      total('IVA', invoice.vatCents),
      ...(taxCents ? [total('Otros impuestos', taxCents)] : []),
      total('Total', invoice.totalCents),
    ],
  })
}
