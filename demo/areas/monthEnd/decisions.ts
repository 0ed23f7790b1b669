import { hasPermission } from '#core/access.ts'
import type { ClosingDecision, DecisionState } from '#core/api/closeRecords.ts'
import { addDays } from '#locale/calendar.ts'
import type { Organization } from '../../accounts.ts'
import { companyOf } from '../../company/company.ts'
import { rejectRequest, statePerOwner } from '../../demo.ts'
import type { Scope } from '../../routes/scopeOf.ts'
import { AREAS } from './checks.ts'

const SEVERITIES = ['alerta', 'atencion', 'info']
const MAX_SNOOZE_DAYS = 30

type UndecidedException = Omit<ClosingDecision, 'estado'>

/**
 * The decisions by the key of their exception. The key contains the exception's text, such as "3 facturas vencidas", so
 * that the user has to decide again if a fourth invoice becomes overdue.
 */
const storedDecisionsOf = statePerOwner(
  (_: Organization) => new Map<string, { state: DecisionState; until?: string }>(),
)
const exceptionKey = ({ id, titulo, importeCentavos }: UndecidedException) => `${id} ${titulo} ${importeCentavos}`

/** The exceptions of a client when its close was first requested. */
const initialExceptionsOf = statePerOwner((_: Organization): { keys?: Set<string> } => ({}))

/**
 * Whether the sample's accounting firm has already resolved an exception when the server starts. One client keeps two
 * warnings, so that the firm's board has a client at each level.
 */
function isResolvedAtStart({ id, size }: Organization, exception: UndecidedException, initialKeys: Set<string>) {
  if (!size || (id === 'higiene-ribera' && ['vencidas', 'movimientos'].includes(exception.id))) return false
  return initialKeys.has(exceptionKey(exception))
}

export const visibleAreas = ({ session }: Scope) =>
  AREAS.filter(({ needs }) => hasPermission(session.user.access, needs))

/** Returns the current exceptions with the users' decisions, most serious first. */
export function decisionsOf(scope: Scope): ClosingDecision[] {
  const {
    demo,
    today,
    session: { organization },
  } = scope
  const company = companyOf(organization, demo)
  const exceptions = visibleAreas(scope).flatMap((area) =>
    area.check(company, scope).map(
      ({ id, severity, title, advice, cents, path = area.path }): UndecidedException => ({
        id,
        area: area.id,
        severidad: severity,
        titulo: title,
        detalle: advice,
        importeCentavos: cents,
        ruta: path,
      }),
    ),
  )
  const first = initialExceptionsOf(organization, demo)
  first.keys ??= new Set(exceptions.map(exceptionKey))
  const initialKeys = first.keys
  const decisions = exceptions.map((exception): ClosingDecision => {
    const decided = storedDecisionsOf(organization, demo).get(exceptionKey(exception))
    if (!decided)
      return {
        ...exception,
        estado: isResolvedAtStart(organization, exception, initialKeys) ? 'resuelta' : 'pendiente',
      }
    return { ...exception, estado: decided.until && decided.until <= today ? 'pendiente' : decided.state }
  })
  return decisions.sort((a, b) => SEVERITIES.indexOf(a.severidad) - SEVERITIES.indexOf(b.severidad))
}

export function decideException(scope: Scope, id: string, { accion, dias }: Record<string, unknown>) {
  const decision =
    decisionsOf(scope).find((decision) => decision.id === id) ?? rejectRequest(404, 'Esa excepción ya no existe.')
  const decided = storedDecisionsOf(scope.session.organization, scope.demo)
  if (accion === 'resolver') return decided.set(exceptionKey(decision), { state: 'resuelta' })
  if (accion === 'reabrir') return decided.set(exceptionKey(decision), { state: 'pendiente' })
  if (accion !== 'posponer') rejectRequest(400, 'Esa acción no existe.')
  if (typeof dias !== 'number' || dias < 1 || dias > MAX_SNOOZE_DAYS) {
    rejectRequest(400, `Se puede posponer entre 1 y ${MAX_SNOOZE_DAYS} días.`)
  }
  return decided.set(exceptionKey(decision), { state: 'pospuesta', until: addDays(scope.today, dias) })
}
