/*
 * Serves the promotions workspace to users with the `ver_facturacion` permission, for the scope
 * that their session and the query define.
 */
import type { Demo } from '../demo.ts'
import { requirePermission } from '../routes/requirePermission.ts'
import { scopeOf } from '../routes/scopeOf.ts'
import { promotionsWorkspace } from './promotions/workspace.ts'

export default function addPromotionRoutes(demo: Demo) {
  demo.api.get('/promotions/workspace', (c) =>
    c.json(promotionsWorkspace(scopeOf(demo, requirePermission(c.var.session, 'ver_facturacion'), c.req.query()))),
  )
}
