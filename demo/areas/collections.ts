import type { Demo } from '../demo.ts'
import { need } from '../routes/need.ts'
import { scopeOf } from '../routes/scopeOf.ts'
import { collectionsWorkspace } from './collections/workspace.ts'

export default function collections(demo: Demo) {
  demo.api.get('/collections/workspace', (c) =>
    c.json(collectionsWorkspace(scopeOf(demo, need(c.var.session, 'ver_facturacion'), c.req.query()))),
  )
}
