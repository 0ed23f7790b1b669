// The vouchers that ARCA, the tax agency, knows: the company's own, those made on ARCA's web site, and its suppliers'.
import type { ArcaVoucher } from '#core/api/invoicing/listRecords.ts'
import { extractDigits } from '../../company/identifiers.ts'
import { originalCustomerAndIssuer } from '../../company/trade/calculations.ts'
import type { BusinessRecord } from '../../company/trade/records.ts'
import { createSampleCae, formatVoucherNumber, isBilled } from '../../company/trade/vouchers.ts'
import type { InvoicingContext } from './invoicingContext.ts'

type Counterparty = { name: string | null; taxId: string | null }
type Facts = Pick<ArcaVoucher, 'tipo' | 'comprobante' | 'totalCentavos' | 'cae'>

const toArcaVoucher = (
  { company, date, currency }: Omit<BusinessRecord, 'id'>,
  counterparty: Counterparty,
  facts: Facts,
): ArcaVoucher => ({
  empresa: company,
  fecha: date,
  moneda: currency,
  contraparte: counterparty.name,
  documento: counterparty.taxId,
  ...facts,
})

export const vouchersFromArcaSite = ({ trade, scope }: InvoicingContext) =>
  trade.siteVouchers
    .filter(scope.matches)
    .map(({ customer, type: tipo, number: comprobante, totalCents: totalCentavos, cae, ...record }) =>
      toArcaVoucher(record, customer, { tipo, comprobante, totalCentavos, cae }),
    )

export function issuedVouchers(context: InvoicingContext): ArcaVoucher[] {
  const own = context.invoices().filter(isBilled)
  return own
    .map((invoice) => {
      const { type: tipo, totalCents: totalCentavos, cae } = invoice
      const { customer } = originalCustomerAndIssuer(invoice)
      const counterparty = customer.id ? customer : { name: customer.name, taxId: null }
      return toArcaVoucher(invoice, counterparty, {
        tipo,
        comprobante: formatVoucherNumber(invoice),
        totalCentavos,
        cae,
      })
    })
    .concat(vouchersFromArcaSite(context))
}

export function receivedVouchers({ trade, scope }: InvoicingContext): ArcaVoucher[] {
  const invoiceA = (date: string, comprobante: string, totalCentavos: number | null): Facts => ({
    tipo: 1,
    comprobante,
    totalCentavos,
    cae: createSampleCae({ date, type: 1, number: Number(extractDigits(comprobante).slice(-8)) }),
  })
  const goods = trade.orders.filter(scope.matches).flatMap((order) => {
    const { receivedOn: date, invoiceNumber, supplier, totalCents } = order
    return date && invoiceNumber
      ? toArcaVoucher({ ...order, date }, supplier, invoiceA(date, invoiceNumber, totalCents))
      : []
  })
  // Bills in dollars come from abroad, so ARCA does not know them.
  const expenses = trade.bills
    .filter((bill) => scope.matches(bill) && bill.currency === 'ARS')
    .map((bill) => toArcaVoucher(bill, bill.provider, invoiceA(bill.date, bill.number, bill.totalCents)))
  return [...goods, ...expenses]
}
