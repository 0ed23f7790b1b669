import type { RecordMark } from '#core/api/boardRecords.ts'
import { companyOf } from '../company/company.ts'
import { setBillPaidMark } from '../company/trade/actions/payments.ts'
import { type Demo, rejectRequest } from '../demo.ts'
import { requirePermission } from '../routes/requirePermission.ts'
import { scopeOf } from '../routes/scopeOf.ts'

export default function addPaidMarkRoutes(demo: Demo) {
  demo.api.put('/records/marca', async (c) => {
    const session = requirePermission(c.var.session, 'editar_datos')
    const { ext_id, estado } = await c.req.json<RecordMark>()
    if (estado !== 'pagada' && estado !== null) rejectRequest(400, 'Esa marca no existe.')
    const company = companyOf(session.organization, demo)
    const { matches } = scopeOf(demo, session)
    const bill = company.trade.bills.find((bill) => bill.id === ext_id && matches(bill))
    setBillPaidMark(company, bill ?? rejectRequest(404, 'No encontramos esa factura.'), estado === 'pagada')
    return c.json({ ok: true })
  })
}
