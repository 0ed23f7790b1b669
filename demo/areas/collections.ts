import type { Demo } from '../demo.ts'
import { requirePermission } from '../routes/requirePermission.ts'
import { scopeOf } from '../routes/scopeOf.ts'
import { collectionsWorkspace } from './collections/workspace.ts'

export default function addCollectionRoutes(demo: Demo) {
  demo.api.get('/collections/workspace', (c) =>
    c.json(collectionsWorkspace(scopeOf(demo, requirePermission(c.var.session, 'ver_facturacion'), c.req.query()))),
  )
}
