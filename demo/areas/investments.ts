import type { Demo } from '../demo.ts'
import { need } from '../routes/need.ts'
import { scopeOf } from '../routes/scopeOf.ts'
import { bankInvestments } from './investments/bankViews.ts'

export default function investments(demo: Demo) {
  demo.api.get('/investments-workspace', (c) =>
    c.json(bankInvestments(scopeOf(demo, need(c.var.session, 'ver_conciliacion'), c.req.query()))),
  )
}
