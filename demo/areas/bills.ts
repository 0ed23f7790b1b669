import type { Demo } from '../demo.ts'
import { requirePermission } from '../routes/requirePermission.ts'
import { type Scope, scopeOf } from '../routes/scopeOf.ts'
import { billDetail } from './bills/billViews.ts'
import { utilityBills, utilityProviders, utilitySummary } from './bills/utilities.ts'
import { billsWorkspace } from './bills/workspace.ts'

export default function bills(demo: Demo) {
  const read = <Answer extends object>(path: string, view: (scope: Scope) => Answer) =>
    demo.api.get(path, (c) =>
      c.json(view(scopeOf(demo, requirePermission(c.var.session, 'ver_facturacion'), c.req.query()))),
    )

  read('/invoices-workspace', billsWorkspace)
  read('/invoices-workspace/detail', billDetail)
  read('/servicios/empresas', utilityProviders)
  read('/servicios/resumen', utilitySummary)
  read('/servicios/facturas', utilityBills)
}
