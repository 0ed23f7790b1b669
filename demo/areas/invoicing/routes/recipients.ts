import { asList } from '#base/values.ts'
import type { Demo, DemoContext } from '../../../demo.ts'
import { findById, parseBody } from '../../../routes/requestValues.ts'
import { invoicingContext } from '../invoicingContext.ts'
import { parseMailAddress, requireConfirmation } from '../mailInput.ts'

export default function addInvoiceRecipientRoutes(demo: Demo) {
  const findCustomer = (c: DemoContext) =>
    findById(invoicingContext(demo, c, 'enviar_facturas').trade.customers, c.req.param('id'), 'ese cliente')

  demo.api.get('/invoicing/customers/:id/recipient', (c) => c.json(findCustomer(c).recipient))

  demo.api.put('/invoicing/customers/:id/recipient', async (c) => {
    const customer = findCustomer(c)
    const sent = await parseBody(c)
    requireConfirmation(sent)
    const cc = asList(sent.cc ?? customer.recipient?.cc).map(parseMailAddress)
    customer.recipient = { to: parseMailAddress(sent.to), cc }
    return c.json(customer.recipient)
  })
}
