import { ARCA_PAGE_SIZE, toBillingRow } from '#core/api/invoicing/billingList.ts'
import type { ArcaVoucher, ArcaVoucherPage, BillingPage } from '#core/api/invoicing/listRecords.ts'
import { newestFirst } from '../../../company/sums.ts'
import { partiesAsIssued } from '../../../company/trade/calculations.ts'
import type { Invoice } from '../../../company/trade/transactions.ts'
import { formatVoucherNumber } from '../../../company/trade/vouchers.ts'
import type { Demo } from '../../../demo.ts'
import { type Filters, pageOf } from '../../../routes/pageOf.ts'
import { issuedOutside, issuedVouchers, receivedVouchers } from '../arca.ts'
import { type Office, officeOf, taxIdForms } from '../office.ts'
import { automaticMailOf } from '../senders.ts'
import { invoiceView, ownRowView } from '../views.ts'

type Voucher = Invoice | ArcaVoucher

const dayOf = (voucher: Voucher) => ('id' in voucher ? voucher.date : voucher.fecha)

/** An issued invoice shows its customer as it was then, but is also found by the customer's current name. */
const search = (voucher: Voucher) =>
  'id' in voucher
    ? [voucher, partiesAsIssued(voucher)]
        .flatMap(({ customer }) => [customer.name, ...taxIdForms(customer.taxId)])
        .concat(formatVoucherNumber(voucher))
    : [voucher.contraparte, voucher.comprobante, ...taxIdForms(voucher.documento)]

const found = <Row extends Voucher>(vouchers: Row[], query: Filters, size?: number) =>
  pageOf(newestFirst(vouchers, dayOf), query, { search, size })

const ownInvoices = (office: Office, { state, customer, issuer }: Filters) =>
  office
    .invoices()
    .filter(
      (one) =>
        (!state || one.state === state) &&
        (!customer || one.customer.id === customer) &&
        (!issuer || one.issuer.id === issuer),
    )

export default function lists(demo: Demo) {
  demo.api.get('/invoicing/billing-vouchers', (c) => {
    const [office, query] = [officeOf(demo, c), c.req.query()]
    const outside = !query.state || query.state === 'issued' ? issuedOutside(office) : []
    const { rows: vouchers, total, page, pages } = found([...outside, ...ownInvoices(office, query)], query)
    const rows = vouchers.map((voucher) =>
      'id' in voucher ? ownRowView(voucher, automaticMailOf(voucher.issuer, demo).autoSend) : toBillingRow(voucher),
    )
    const items = rows.flatMap((row) => (row.source === 'brivok' ? row.invoice : []))
    return c.json<BillingPage>({ rows, items, total, page, pages })
  })

  demo.api.get('/invoicing/invoices', (c) => {
    const query = c.req.query()
    const { rows, total, page, pages } = found(ownInvoices(officeOf(demo, c), query), query)
    return c.json({ items: rows.map(invoiceView), total, page, pages })
  })

  demo.api.get('/invoicing/arca/vouchers', (c) => {
    const [office, query] = [officeOf(demo, c), c.req.query()]
    const vouchers = query.sentido === 'recibidos' ? receivedVouchers(office) : issuedVouchers(office)
    const { rows: filas, total, page: pagina } = found(vouchers, query, ARCA_PAGE_SIZE)
    return c.json<ArcaVoucherPage>({ filas, total, pagina, traidoHasta: vouchers.length ? demo.today() : undefined })
  })
}
