/*
 * Registers the two tax routes with one shared handler: it checks the permission, builds a scope
 * from the session and query, and returns the view's result.
 */
import type { Demo } from '../demo.ts'
import { requirePermission } from '../routes/requirePermission.ts'
import { scopeOf } from '../routes/scopeOf.ts'
import { dailyTaxFigures, taxesWorkspace } from './taxes/workspace.ts'

export default function addTaxRoutes(demo: Demo) {
  for (const [path, view] of Object.entries({ '/taxes/workspace': taxesWorkspace, '/taxes/daily': dailyTaxFigures })) {
    demo.api.get(path, (c) =>
      c.json(view(scopeOf(demo, requirePermission(c.var.session, 'ver_impuestos'), c.req.query()))),
    )
  }
}
