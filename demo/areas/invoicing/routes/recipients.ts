import { asList } from '#base/values.ts'
import type { Demo, DemoContext } from '../../../demo.ts'
import { findById, parseBody } from '../../../routes/requestValues.ts'
import { checkConfirmed, checkedAddress } from '../mailInput.ts'
import { officeOf } from '../office.ts'

export default function recipients(demo: Demo) {
  const customerOf = (c: DemoContext) =>
    findById(officeOf(demo, c, 'enviar_facturas').trade.customers, c.req.param('id'), 'ese cliente')

  demo.api.get('/invoicing/customers/:id/recipient', (c) => c.json(customerOf(c).recipient))

  demo.api.put('/invoicing/customers/:id/recipient', async (c) => {
    const customer = customerOf(c)
    const sent = await parseBody(c)
    checkConfirmed(sent)
    const cc = asList(sent.cc ?? customer.recipient?.cc).map(checkedAddress)
    customer.recipient = { to: checkedAddress(sent.to), cc }
    return c.json(customer.recipient)
  })
}
