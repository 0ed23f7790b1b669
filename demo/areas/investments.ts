import type { Demo } from '../demo.ts'
import { requireAllStores, requirePermission } from '../routes/requirePermission.ts'
import { scopeOf } from '../routes/scopeOf.ts'
import { bankInvestments } from './investments/bankViews.ts'

export default function addInvestmentRoutes(demo: Demo) {
  demo.api.get('/investments-workspace', (c) => {
    requireAllStores(c.var.session, 'Las inversiones')
    return c.json(bankInvestments(scopeOf(demo, requirePermission(c.var.session, 'ver_conciliacion'), c.req.query())))
  })
}
