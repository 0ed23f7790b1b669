import type { Demo } from '../demo.ts'
import { need } from '../routes/need.ts'
import { scopeOf } from '../routes/scopeOf.ts'
import { askedProjection } from './treasury/projection.ts'

export default function treasury(demo: Demo) {
  demo.api.get('/treasury/workspace', (c) => {
    const scope = scopeOf(demo, need(c.var.session, 'ver_conciliacion'), { plataforma: c.req.query('plataforma') })
    return c.json(askedProjection(scope, c.req.query()))
  })
}
