import type { Demo } from '../demo.ts'
import { requirePermission } from '../routes/requirePermission.ts'
import { scopeOf } from '../routes/scopeOf.ts'
import { checkDetail } from './checks/checkViews.ts'
import { checksWorkspace } from './checks/workspace.ts'

export default function addCheckRoutes(demo: Demo) {
  demo.api.get('/checks-workspace', (c) =>
    c.json(checksWorkspace(scopeOf(demo, requirePermission(c.var.session, 'ver_conciliacion'), c.req.query(), 'todo'))),
  )
  demo.api.get('/checks-workspace/detail', (c) =>
    c.json(checkDetail(scopeOf(demo, requirePermission(c.var.session, 'ver_conciliacion'), c.req.query()))),
  )
}
