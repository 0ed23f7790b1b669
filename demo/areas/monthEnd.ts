import type { ClosingDecisionList } from '#core/api/closeRecords.ts'
import type { Demo, DemoContext } from '../demo.ts'
import { parseEditForm } from '../routes/parseEditForm.ts'
import { requirePermission } from '../routes/requirePermission.ts'
import { scopeOf } from '../routes/scopeOf.ts'
import { decideException } from './monthEnd/decisions.ts'
import { monthEndOf } from './monthEnd/summary.ts'

export default function monthEnd(demo: Demo) {
  const scopeFor = (c: DemoContext) => scopeOf(demo, requirePermission(c.var.session, 'ver_facturacion'))

  /** Every request checks the records again, so a scan has nothing more to do. */
  function respondWithDecisions(c: DemoContext) {
    const { decisions, summary } = monthEndOf(scopeFor(c))
    const state = c.req.query('estado')
    return c.json<ClosingDecisionList>({
      decisiones: decisions.filter(({ estado }) => !state || estado === state),
      resumen: { porcentajeCierre: summary.porcentaje_cierre },
    })
  }

  demo.api.get('/autopilot/decisions', respondWithDecisions)
  demo.api.post('/autopilot/scan', respondWithDecisions)
  demo.api.post('/autopilot/decisions/:id/action', async (c) => {
    decideException(scopeFor(c), c.req.param('id'), (await parseEditForm(c)).body)
    return c.json({ ok: true })
  })
}
