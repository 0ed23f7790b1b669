/*
 * Registers the treasury route behind the permission ver_conciliacion. The scope receives only
 * plataforma from the query, while requestedProjection receives all of it.
 */
import type { Demo } from '../demo.ts'
import { requirePermission } from '../routes/requirePermission.ts'
import { scopeOf } from '../routes/scopeOf.ts'
import { requestedProjection } from './treasury/projection.ts'

export default function addTreasuryRoutes(demo: Demo) {
  demo.api.get('/treasury/workspace', (c) => {
    const scope = scopeOf(demo, requirePermission(c.var.session, 'ver_conciliacion'), {
      plataforma: c.req.query('plataforma'),
    })
    return c.json(requestedProjection(scope, c.req.query()))
  })
}
