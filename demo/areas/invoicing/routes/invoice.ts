import type { Demo } from '../../../demo.ts'
import { invoiceName, invoicePdf } from '../invoicePdf.ts'
import { officeOf } from '../office.ts'
import { invoiceView } from '../views.ts'

export default function invoice(demo: Demo) {
  demo.api.get('/invoicing/invoices/:id', (c) => c.json(invoiceView(officeOf(demo, c).invoice(c.req.param('id')))))

  demo.api.get('/invoicing/invoices/:id/pdf', (c) => {
    const found = officeOf(demo, c, 'exportar').invoice(c.req.param('id'))
    return c.body(new Uint8Array(invoicePdf(found)), 200, {
      'content-type': 'application/pdf',
      'content-disposition': `inline; filename*=UTF-8''${encodeURIComponent(invoiceName(found))}.pdf`,
    })
  })
}
