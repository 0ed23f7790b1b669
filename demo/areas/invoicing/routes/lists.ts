import { ARCA_PAGE_SIZE, toBillingRow } from '#core/api/invoicing/billingList.ts'
import type { ArcaVoucher, ArcaVoucherPage, BillingPage } from '#core/api/invoicing/listRecords.ts'
import { sortNewestFirst } from '../../../company/sums.ts'
import { originalCustomerAndIssuer } from '../../../company/trade/calculations.ts'
import type { Invoice } from '../../../company/trade/transactions.ts'
import { formatVoucherNumber } from '../../../company/trade/vouchers.ts'
import type { Demo } from '../../../demo.ts'
import { type Filters, pageOf } from '../../../routes/pageOf.ts'
import { issuedVouchers, receivedVouchers, vouchersFromArcaSite } from '../arca.ts'
import { type InvoicingContext, invoicingContext, taxIdSearchTexts } from '../invoicingContext.ts'
import { automaticMailOf } from '../senders.ts'
import { invoiceView, ownBillingRow } from '../views.ts'

type Voucher = Invoice | ArcaVoucher

const dateOf = (voucher: Voucher) => ('id' in voucher ? voucher.date : voucher.fecha)

/** An issued invoice shows the customer's name at that time, but the search also finds it by the current name. */
const voucherSearchTexts = (voucher: Voucher) =>
  'id' in voucher
    ? [voucher, originalCustomerAndIssuer(voucher)]
        .flatMap(({ customer }) => [customer.name, ...taxIdSearchTexts(customer.taxId)])
        .concat(formatVoucherNumber(voucher))
    : [voucher.contraparte, voucher.comprobante, ...taxIdSearchTexts(voucher.documento)]

const findVouchers = <Row extends Voucher>(vouchers: Row[], query: Filters, size?: number) =>
  pageOf(sortNewestFirst(vouchers, dateOf), query, { search: voucherSearchTexts, size })

const filterInvoices = (context: InvoicingContext, { state, customer, issuer }: Filters) =>
  context
    .invoices()
    .filter(
      (invoice) =>
        (!state || invoice.state === state) &&
        (!customer || invoice.customer.id === customer) &&
        (!issuer || invoice.issuer.id === issuer),
    )

export default function addVoucherListRoutes(demo: Demo) {
  demo.api.get('/invoicing/billing-vouchers', (c) => {
    const [context, query] = [invoicingContext(demo, c), c.req.query()]
    const outside = !query.state || query.state === 'issued' ? vouchersFromArcaSite(context) : []
    const { rows: vouchers, total, page, pages } = findVouchers([...outside, ...filterInvoices(context, query)], query)
    const rows = vouchers.map((voucher) =>
      'id' in voucher ? ownBillingRow(voucher, automaticMailOf(voucher.issuer, demo).autoSend) : toBillingRow(voucher),
    )
    const items = rows.flatMap((row) => (row.source === 'brivok' ? row.invoice : []))
    return c.json<BillingPage>({ rows, items, total, page, pages })
  })

  demo.api.get('/invoicing/invoices', (c) => {
    const query = c.req.query()
    const { rows, total, page, pages } = findVouchers(filterInvoices(invoicingContext(demo, c), query), query)
    return c.json({ items: rows.map(invoiceView), total, page, pages })
  })

  demo.api.get('/invoicing/arca/vouchers', (c) => {
    const [context, query] = [invoicingContext(demo, c), c.req.query()]
    const vouchers = query.sentido === 'recibidos' ? receivedVouchers(context) : issuedVouchers(context)
    const { rows: filas, total, page: pagina } = findVouchers(vouchers, query, ARCA_PAGE_SIZE)
    return c.json<ArcaVoucherPage>({ filas, total, pagina, traidoHasta: vouchers.length ? demo.today() : undefined })
  })
}
