/*
 * Adds five GET routes for received bills and utilities, each of which turns the request into a
 * scope and sends back what its view returns.
 */
import type { Demo } from '../demo.ts'
import { requirePermission } from '../routes/requirePermission.ts'
import { type Scope, scopeOf } from '../routes/scopeOf.ts'
import { billDetail } from './bills/billViews.ts'
import { unpaidTotalsByUtilityProvider, utilityBills, utilitySummary } from './bills/utilities.ts'
import { billsWorkspace } from './bills/workspace.ts'

export default function addBillRoutes(demo: Demo) {
  // The permission is checked on each request, before the view runs, so a new route added through
  // this helper is protected in the same way.
  const addGetRoute = <Reply extends object>(path: string, view: (scope: Scope) => Reply) =>
    demo.api.get(path, (c) =>
      c.json(view(scopeOf(demo, requirePermission(c.var.session, 'ver_facturacion'), c.req.query()))),
    )

  addGetRoute('/invoices-workspace', billsWorkspace)
  addGetRoute('/invoices-workspace/detail', billDetail)
  addGetRoute('/servicios/empresas', unpaidTotalsByUtilityProvider)
  addGetRoute('/servicios/resumen', utilitySummary)
  addGetRoute('/servicios/facturas', utilityBills)
}
