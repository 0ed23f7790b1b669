import type { Demo } from '../demo.ts'
import { need } from '../routes/need.ts'
import { scopeOf } from '../routes/scopeOf.ts'
import { billDetail } from './bills/billViews.ts'
import { utilityBills, utilityProviders, utilitySummary } from './bills/utilities.ts'
import { billsWorkspace } from './bills/workspace.ts'

export default function bills(demo: Demo) {
  demo.api.get('/invoices-workspace', (c) =>
    c.json(billsWorkspace(scopeOf(demo, need(c.var.session, 'ver_facturacion'), c.req.query()))),
  )
  demo.api.get('/invoices-workspace/detail', (c) =>
    c.json(billDetail(scopeOf(demo, need(c.var.session, 'ver_facturacion'), c.req.query()))),
  )

  // The utilities are for every member, as far as their companies and stores go.
  demo.api.get('/servicios/empresas', (c) => c.json(utilityProviders(scopeOf(demo, c.var.session))))
  demo.api.get('/servicios/resumen', (c) => c.json(utilitySummary(scopeOf(demo, c.var.session))))
  demo.api.get('/servicios/facturas', (c) => c.json(utilityBills(scopeOf(demo, c.var.session, c.req.query()))))
}
