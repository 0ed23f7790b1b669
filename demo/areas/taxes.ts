import type { Demo } from '../demo.ts'
import { need } from '../routes/need.ts'
import { scopeOf } from '../routes/scopeOf.ts'
import { taxDays, taxesWorkspace } from './taxes/workspace.ts'

export default function taxes(demo: Demo) {
  for (const [path, view] of Object.entries({ '/taxes/workspace': taxesWorkspace, '/taxes/daily': taxDays })) {
    demo.api.get(path, (c) => c.json(view(scopeOf(demo, need(c.var.session, 'ver_impuestos'), c.req.query()))))
  }
}
