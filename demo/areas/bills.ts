import type { Demo } from '../demo.ts'
import { requirePermission } from '../routes/requirePermission.ts'
import { type Scope, scopeOf } from '../routes/scopeOf.ts'
import { billDetail } from './bills/billViews.ts'
import { utilityBills, utilityProviders, utilitySummary } from './bills/utilities.ts'
import { billsWorkspace } from './bills/workspace.ts'

export default function bills(demo: Demo) {
  const addGetRoute = <Answer extends object>(path: string, view: (scope: Scope) => Answer) =>
    demo.api.get(path, (c) =>
      c.json(view(scopeOf(demo, requirePermission(c.var.session, 'ver_facturacion'), c.req.query()))),
    )

  addGetRoute('/invoices-workspace', billsWorkspace)
  addGetRoute('/invoices-workspace/detail', billDetail)
  addGetRoute('/servicios/empresas', utilityProviders)
  addGetRoute('/servicios/resumen', utilitySummary)
  addGetRoute('/servicios/facturas', utilityBills)
}
