import type { ClosingDecisionList } from '#core/api/closeRecords.ts'
import type { Demo, DemoContext } from '../demo.ts'
import { parseEditForm } from '../routes/parseEditForm.ts'
import { requirePermission } from '../routes/requirePermission.ts'
import { scopeOf } from '../routes/scopeOf.ts'
import { decide } from './monthEnd/decisions.ts'
import { closeOf } from './monthEnd/summary.ts'

export default function monthEnd(demo: Demo) {
  const scopeFor = (c: DemoContext) => scopeOf(demo, requirePermission(c.var.session, 'ver_facturacion'))

  /** Every request checks the records again, so a scan has nothing more to do. */
  function list(c: DemoContext) {
    const { decisions, summary } = closeOf(scopeFor(c))
    const state = c.req.query('estado')
    return c.json<ClosingDecisionList>({
      decisiones: decisions.filter(({ estado }) => !state || estado === state),
      resumen: { porcentajeCierre: summary.porcentaje_cierre },
    })
  }

  demo.api.get('/autopilot/decisions', list)
  demo.api.post('/autopilot/scan', list)
  demo.api.post('/autopilot/decisions/:id/action', async (c) => {
    decide(scopeFor(c), c.req.param('id'), (await parseEditForm(c)).body)
    return c.json({ ok: true })
  })
}
