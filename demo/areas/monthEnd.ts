/*
 * Registers the routes that list the month-end exceptions and record a decision on one of them.
 * Each request builds its scope from the session, which requires `ver_facturacion`.
 */
import type { ClosingDecisionList } from '#core/api/closeRecords.ts'
import type { Demo, DemoContext } from '../demo.ts'
import { parseEditForm } from '../routes/parseEditForm.ts'
import { requirePermission } from '../routes/requirePermission.ts'
import { scopeOf } from '../routes/scopeOf.ts'
import { decideException } from './monthEnd/decisions.ts'
import { monthEndStatusOf } from './monthEnd/summary.ts'

export default function addMonthEndRoutes(demo: Demo) {
  const scopeFor = (c: DemoContext) => scopeOf(demo, requirePermission(c.var.session, 'ver_facturacion'))

  /** Responds with the current exceptions, also to a scan: every request checks the records again. */
  function respondWithDecisions(c: DemoContext) {
    const { decisions, summary } = monthEndStatusOf(scopeFor(c))
    const state = c.req.query('estado')
    // A missing or empty `estado` returns every decision. The percentage comes from the unfiltered
    // summary, so the filter does not change it.
    return c.json<ClosingDecisionList>({
      decisiones: decisions.filter(({ estado }) => !state || estado === state),
      resumen: { porcentajeCierre: summary.porcentaje_cierre },
    })
  }

  demo.api.get('/autopilot/decisions', respondWithDecisions)
  demo.api.post('/autopilot/scan', respondWithDecisions)
  demo.api.post('/autopilot/decisions/:id/action', async (c) => {
    // Arguments are evaluated in order, so the permission is checked before the form is read.
    decideException(scopeFor(c), c.req.param('id'), (await parseEditForm(c)).body)
    return c.json({ ok: true })
  })
}
