/*
 * Registers the routes for reconciling card sales: the report of a period, the list of matches, a
 * user's decision on a match, and the list of reconcilers. Handlers first build a scope from the
 * session and the query, which also checks the permission to view. The calculations and the stored
 * decisions live in the imported modules.
 */
import { asText } from '#base/values.ts'
import type { Reconcilers } from '#core/api/cardReconciliationRecords.ts'
import { type Demo, type DemoContext, rejectRequest } from '../demo.ts'
import { parseBody } from '../routes/requestValues.ts'
import { requirePermission } from '../routes/requirePermission.ts'
import { scopeOf } from '../routes/scopeOf.ts'
import { decideMatch, matchesOf, matchView, mostUrgentMatches } from './cardReconciliation/matches.ts'
import { reconciliationOfPeriod } from './cardReconciliation/reconciliationOfPeriod.ts'

/**
 * Fixed content for the sample organization. `lector_a` and `lector_b` have to be keys of
 * `lectores`, which holds the text to show for each source.
 */
const RECONCILERS: Reconcilers = {
  lectores: {
    payway: 'las liquidaciones de Payway',
    mercadopago: 'las liquidaciones de Mercado Pago',
    getnet: 'las liquidaciones de GetNet',
    galicia: 'el extracto de Banco Galicia',
    santander: 'el extracto de Banco Santander',
  },
  conciliadores: [
    {
      id: 'regla-1',
      nombre: 'Payway en Galicia',
      estado: 'aprobado',
      lector_a: 'payway',
      lector_b: 'galicia',
      corridas: 184,
      fallas: 0,
      version: 4,
    },
    {
      id: 'regla-2',
      nombre: 'Tienda online',
      estado: 'propuesto',
      lector_a: 'mercadopago',
      lector_b: 'galicia',
      corridas: 12,
      fallas: 1,
      version: 2,
    },
    {
      id: 'regla-3',
      nombre: 'GetNet en Santander',
      estado: 'pausado',
      lector_a: 'getnet',
      lector_b: 'santander',
      ultimo_error: 'Banco Santander dejó de informar movimientos.',
      corridas: 97,
      fallas: 3,
      version: 3,
    },
  ],
}

export default function addCardReconciliationRoutes(demo: Demo) {
  // Takes the request context, so permission and query are evaluated for each request and not once
  // at registration.
  const scopeFor = (c: DemoContext) =>
    scopeOf(demo, requirePermission(c.var.session, 'ver_conciliacion'), c.req.query())

  demo.api.get('/reconcile', (c) => c.json(reconciliationOfPeriod(scopeFor(c))))
  demo.api.get('/reconcile/matches', (c) => c.json(mostUrgentMatches(matchesOf(scopeFor(c))).map(matchView)))
  demo.api.patch('/reconcile/matches/:id', async (c) => {
    // Deciding needs this permission as well as the one that `scopeFor` requires.
    requirePermission(c.var.session, 'editar_datos')
    const action = asText((await parseBody(c)).accion)
    // Searches the matches in the user's scope, without the limit of the list route. A match
    // outside the scope gets the same 404 as an id that doesn't exist.
    const match = matchesOf(scopeFor(c)).find(({ id }) => id === c.req.param('id'))
    decideMatch(scopeFor(c), match ?? rejectRequest(404, 'Esa coincidencia ya no existe.'), action)
    return c.json({ ok: true })
  })
  // Other organizations get the same structure with empty contents.
  demo.api.get('/reconcile/reconcilers', (c) =>
    c.json(scopeFor(c).session.organization.sample ? RECONCILERS : { conciliadores: [], lectores: {} }),
  )
}
