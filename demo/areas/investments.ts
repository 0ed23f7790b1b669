import type { Demo } from '../demo.ts'
import { need, needAllStores } from '../routes/need.ts'
import { scopeOf } from '../routes/scopeOf.ts'
import { bankInvestments } from './investments/bankViews.ts'

export default function investments(demo: Demo) {
  demo.api.get('/investments-workspace', (c) => {
    needAllStores(c.var.session, 'Las inversiones')
    return c.json(bankInvestments(scopeOf(demo, need(c.var.session, 'ver_conciliacion'), c.req.query())))
  })
}
