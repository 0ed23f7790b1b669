import { toBillingRow } from '#core/api/invoicing/billingList.ts'
import { extractDigits } from '../../../company/identifiers.ts'
import { sortNewestFirst } from '../../../company/sums.ts'
import { nextId } from '../../../company/trade/newRecords.ts'
import { FINAL_CONSUMER } from '../../../company/trade/vouchers.ts'
import type { Demo } from '../../../demo.ts'
import { pageOf } from '../../../routes/pageOf.ts'
import { parseBody } from '../../../routes/requestValues.ts'
import { requireCurrentVersion } from '../../../routes/writes.ts'
import { vouchersFromArcaSite } from '../arca.ts'
import { customerSheet, findCustomer, saveCustomerSheet, storedSheetOf } from '../customerSheets.ts'
import { invoicingContext } from '../invoicingContext.ts'
import { ownBillingRow } from '../views.ts'

export default function addCustomerRoutes(demo: Demo) {
  demo.api.get('/invoicing/customers/:id', (c) => {
    const context = invoicingContext(demo, c)
    return c.json(customerSheet(context, findCustomer(context, c.req.param('id'))))
  })

  demo.api.put('/invoicing/customers/:id', async (c) => {
    const context = invoicingContext(demo, c, 'editar_datos')
    const sent = await parseBody(c)
    const customer = findCustomer(context, c.req.param('id'))
    requireCurrentVersion(storedSheetOf(customer, demo), sent.revision)
    return c.json(saveCustomerSheet(context, customer, sent))
  })

  demo.api.post('/invoicing/customer-workspace', async (c) => {
    const context = invoicingContext(demo, c, 'editar_datos')
    const sent = await parseBody(c)
    return c.json(saveCustomerSheet(context, { ...FINAL_CONSUMER, id: nextId('cli', context.trade.customers) }, sent))
  })

  demo.api.get('/invoicing/customers/:id/vouchers', (c) => {
    const context = invoicingContext(demo, c)
    const customer = findCustomer(context, c.req.param('id'))
    const outside = vouchersFromArcaSite(context).filter(
      ({ documento }) => extractDigits(documento) === extractDigits(customer.taxId),
    )
    const own = context.invoices().filter((invoice) => invoice.customer === customer && invoice.state !== 'cancelled')
    const all = [...outside.map(toBillingRow), ...own.map((invoice) => ownBillingRow(invoice))]
    const byDay = sortNewestFirst(all, (row) => (row.source === 'arca' ? row : row.invoice).date ?? '')
    const { rows, pages } = pageOf(byDay, c.req.query(), { size: 20 })
    return c.json({ rows, pages })
  })
}
