import { toBillingRow } from '#core/api/invoicing/billingList.ts'
import { onlyDigits } from '../../../company/identifiers.ts'
import { newestFirst } from '../../../company/sums.ts'
import { nextId } from '../../../company/trade/newRecords.ts'
import { FINAL_CONSUMER } from '../../../company/trade/vouchers.ts'
import type { Demo } from '../../../demo.ts'
import { pageOf } from '../../../routes/pageOf.ts'
import { parseBody } from '../../../routes/requestValues.ts'
import { requireCurrentVersion } from '../../../routes/writes.ts'
import { issuedOutside } from '../arca.ts'
import { customerIn, keptOf, saveSheet, sheetOf } from '../customerSheets.ts'
import { officeOf } from '../office.ts'
import { ownRowView } from '../views.ts'

export default function customers(demo: Demo) {
  demo.api.get('/invoicing/customers/:id', (c) => {
    const office = officeOf(demo, c)
    return c.json(sheetOf(office, customerIn(office, c.req.param('id'))))
  })

  demo.api.put('/invoicing/customers/:id', async (c) => {
    const office = officeOf(demo, c, 'editar_datos')
    const sent = await parseBody(c)
    const customer = customerIn(office, c.req.param('id'))
    requireCurrentVersion(keptOf(customer, demo), sent.revision)
    return c.json(saveSheet(office, customer, sent))
  })

  demo.api.post('/invoicing/customer-workspace', async (c) => {
    const office = officeOf(demo, c, 'editar_datos')
    const sent = await parseBody(c)
    return c.json(saveSheet(office, { ...FINAL_CONSUMER, id: nextId('cli', office.trade.customers) }, sent))
  })

  demo.api.get('/invoicing/customers/:id/vouchers', (c) => {
    const office = officeOf(demo, c)
    const customer = customerIn(office, c.req.param('id'))
    const outside = issuedOutside(office).filter(
      ({ documento }) => onlyDigits(documento) === onlyDigits(customer.taxId),
    )
    const own = office.invoices().filter((one) => one.customer === customer && one.state !== 'cancelled')
    const all = [...outside.map(toBillingRow), ...own.map((one) => ownRowView(one))]
    const byDay = newestFirst(all, (row) => (row.source === 'arca' ? row : row.invoice).date ?? '')
    const { rows, pages } = pageOf(byDay, c.req.query(), { size: 20 })
    return c.json({ rows, pages })
  })
}
