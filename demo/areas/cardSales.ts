/*
 * Registers the two read endpoints for card sales. Each handler asks for the permission
 * `ver_facturacion` first and builds the scope from the query afterwards, so the views receive
 * only a ready scope.
 */
import type { Demo } from '../demo.ts'
import { requirePermission } from '../routes/requirePermission.ts'
import { scopeOf } from '../routes/scopeOf.ts'
import { saleDetail } from './cardSales/saleViews.ts'
import { salesWorkspace } from './cardSales/workspace.ts'

export default function addCardSalesRoutes(demo: Demo) {
  demo.api.get('/sales/workspace', (c) =>
    c.json(salesWorkspace(scopeOf(demo, requirePermission(c.var.session, 'ver_facturacion'), c.req.query()))),
  )
  demo.api.get('/sales/detail', (c) =>
    c.json(saleDetail(scopeOf(demo, requirePermission(c.var.session, 'ver_facturacion'), c.req.query()))),
  )
}
