import type { Demo } from '../demo.ts'
import { scopeOf } from '../routes/scopeOf.ts'
import { profitabilityWorkspace } from './result/workspace.ts'

export default function addOperatingResultRoutes(demo: Demo) {
  demo.api.get('/profitability/workspace', (c) =>
    c.json(profitabilityWorkspace(scopeOf(demo, c.var.session, c.req.query()))),
  )
}
