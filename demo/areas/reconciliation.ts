/*
 * Serves the bank reconciliation over three routes: one reads a view, one applies a decision, and
 * one plays the progress notices of a run. Reading and deciding both build a scope after the
 * permission check and work on runs found in it. The third uses neither runs nor scopes and only
 * emits events to the sample organizations.
 */
import { asText } from '#base/values.ts'
import { type Demo, type DemoContext, rejectRequest } from '../demo.ts'
import { parseBody } from '../routes/requestValues.ts'
import { requirePermission } from '../routes/requirePermission.ts'
import { scopeOf } from '../routes/scopeOf.ts'
import { pause } from '../routes/timers.ts'
import { applyDecision } from './reconciliation/decisions.ts'
import { exportView } from './reconciliation/exports.ts'
import { type OpenRun, openRun } from './reconciliation/openRun.ts'
import { findRun, type Run, reconcilerIdOf, runsOf, typeOfRun } from './reconciliation/runs.ts'
import { dashboardView, summaryView } from './reconciliation/summary.ts'
import { groupsView, worktableView } from './reconciliation/views.ts'

const STAGE_MS = 1500

const VIEWS = new Map<unknown, (open: OpenRun, runs: Run[]) => object>([
  ['resumen', summaryView],
  ['trabajo', worktableView],
  ['cruces', groupsView],
  ['exportar_trabajo', exportView],
])

export default function addReconciliationRoutes(demo: Demo) {
  const scopeFor = (c: DemoContext) =>
    scopeOf(demo, requirePermission(c.var.session, 'ver_conciliacion'), c.req.query())

  demo.api.get('/reconcile/bank-accounting', (c) => {
    const scope = scopeFor(c)
    const { tipo = 'banco', vista, corrida } = scope.filters
    const runs = runsOf(scope).filter((run) => typeOfRun(run) === tipo)
    // The dashboard takes all runs of the type and opens none here, so it is answered before the
    // lookup in VIEWS.
    if (vista === 'tablero') return c.json(dashboardView(scope, runs))
    const view = VIEWS.get(vista) ?? rejectRequest(400, 'Esa vista no existe.')
    // The summary without a named run takes the first one, or answers with an empty history if the
    // type has none. Other requests leave the choice to findRun.
    const run = corrida || vista !== 'resumen' ? findRun(runs, corrida) : runs[0]
    return c.json(run ? view(openRun(scope, run), runs) : { tipo, historial: [] })
  })

  demo.api.post('/reconcile/bank-accounting', async (c) => {
    const scope = scopeFor(c)
    const decision = await parseBody(c)
    applyDecision(openRun(scope, findRun(runsOf(scope), decision.corrida)), decision)
    return c.json({ ok: true })
  })

  demo.site.post('/__demo/reconcile', async (c) => {
    const { cuenta, error } = await parseBody(c)
    const conciliador = asText(cuenta) ? reconcilerIdOf(asText(cuenta)) : undefined
    for (const [index, stage] of ['start', 'read', 'match', error ? 'error' : 'done'].entries()) {
      // Skips the pause before the first stage, so four stages take three pauses of 1500 ms, and
      // the response comes after the last.
      if (index) await pause(demo, STAGE_MS)
      const notice = { tipo: 'reconcile', mensaje: JSON.stringify({ stage, conciliador }) }
      for (const organization of demo.organizations)
        if (organization.sample) demo.events.emit('live', organization, notice)
    }
    return c.json({ ok: true })
  })
}
