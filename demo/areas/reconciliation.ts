import { asRecord } from '#base/values.ts'
import { type Demo, type DemoContext, refuse } from '../demo.ts'
import { need } from '../routes/need.ts'
import { scopeOf } from '../routes/scopeOf.ts'
import { decide } from './reconciliation/decisions.ts'
import { exportView } from './reconciliation/exports.ts'
import { type OpenRun, openRun } from './reconciliation/ledger.ts'
import { type Run, runsOf, typeOf } from './reconciliation/runs.ts'
import { groupsView, summaryView, workView } from './reconciliation/views.ts'

const VIEWS = new Map<unknown, (open: OpenRun, runs: Run[]) => object>([
  ['resumen', summaryView],
  ['trabajo', workView],
  ['cruces', groupsView],
  ['exportar_trabajo', exportView],
])

const findRun = (runs: Run[], id: unknown) =>
  runs.find(({ entry }) => entry.id === id) ?? refuse(404, 'No encontramos esa conciliación.')

export default function reconciliation(demo: Demo) {
  const scopeFor = (c: DemoContext) => scopeOf(demo, need(c.var.session, 'ver_conciliacion'), c.req.query())

  demo.api.get('/reconcile/bank-accounting', (c) => {
    const scope = scopeFor(c)
    const { tipo = 'banco', vista, corrida } = scope.filters
    const view = VIEWS.get(vista) ?? refuse(400, 'Esa vista no existe.')
    const runs = runsOf(scope).filter((run) => typeOf(run) === tipo)
    const run = corrida || vista !== 'resumen' ? findRun(runs, corrida) : runs[0]
    return c.json(run ? view(openRun(scope, run), runs) : { tipo, historial: [] })
  })

  demo.api.post('/reconcile/bank-accounting', async (c) => {
    const scope = scopeFor(c)
    const decision = asRecord(await c.req.json())
    decide(openRun(scope, findRun(runsOf(scope), decision.corrida)), decision)
    return c.json({ ok: true })
  })
}
