/*
 * Serves the settlements workspace and the detail of one settlement, both for a scope made from
 * the session and the query's filters once the permission has been checked.
 */
import type { Demo, DemoContext } from '../demo.ts'
import { requirePermission } from '../routes/requirePermission.ts'
import { scopeOf } from '../routes/scopeOf.ts'
import { settlementDetail } from './settlements/settlementViews.ts'
import { settlementsWorkspace } from './settlements/workspace.ts'

export default function addSettlementRoutes(demo: Demo) {
  const scopeFor = (c: DemoContext) => scopeOf(demo, requirePermission(c.var.session, 'ver_facturacion'), c.req.query())

  demo.api.get('/settlements/workspace', (c) => c.json(settlementsWorkspace(scopeFor(c))))
  demo.api.get('/settlements/detail', (c) => c.json(settlementDetail(scopeFor(c))))
}
