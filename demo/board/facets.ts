import { hasPermission } from '#core/access.ts'
import type { SectionFacets, SectionRecord } from '#core/api/boardRecords.ts'
import type { Session } from '../accounts.ts'
import { bankInvestments } from '../areas/investments/bankViews.ts'
import { portfolio } from '../areas/investments/portfolioViews.ts'
import type { Demo } from '../demo.ts'
import { findFacts, permissionForOrigin } from '../figures/facts.ts'
import { groupFacts } from '../figures/groups.ts'
import { scopeOf } from '../routes/scopeOf.ts'

/**
 * Returns the values for the section's filters, taken from the records that its widgets show and this user may see. The
 * `origen` or `entidad` of a widget's source says which records it shows. If both are missing, its kind does.
 */
export function facetsOf(demo: Demo, session: Session, { widgets }: SectionRecord): SectionFacets {
  const scope = scopeOf(demo, session, { periodo: 'todo' })
  const origins = new Set(widgets.map(({ tipo, fuente }) => fuente?.origen ?? fuente?.entidad ?? tipo))
  const all = [...origins].flatMap((origen) => {
    const permission = permissionForOrigin(origen)
    return permission && hasPermission(session.user.access, permission) ? findFacts(scope, { origen }) : []
  })
  // A settlement is one record, however many deductions it has, so count it once.
  const facts = [...new Map(all.map((fact) => [fact.record, fact])).values()]
  const days = [
    ...(origins.has('cobros') ? [...facts, ...findFacts(scope, { origen: 'liquidaciones' })] : facts).flatMap(
      ({ record }) => scope.dayOf(record) ?? [],
    ),
    ...(origins.has('inversiones') ? portfolio(scope).movimientos : []).map(({ fecha }) => fecha),
    ...(origins.has('cartera_inversiones') ? bankInvestments(scope).evolucion : []).map(({ fecha }) => fecha),
  ].sort()
  const valuesOf = (field: string) =>
    groupFacts(facts, field, { metrica: 'cantidad' })
      .filter(({ point }) => point.ref)
      .map(({ point }) => ({ valor: point.ref, nombre: point.clave, registros: point.cantidad }))

  return {
    plataformas: valuesOf('plataforma').map(({ valor, nombre }) => ({ valor, nombre })),
    comercios: valuesOf('comercio'),
    campos: [{ campo: 'tarjeta', nombre: 'Tarjeta', valores: valuesOf('tarjeta') }],
    datos_desde: days[0] ?? null,
    datos_hasta: days.at(-1) ?? null,
    con_presentacion: facts.some(({ record }) => record.presented),
  }
}
