import type { MatchItem, SettlementMatch } from '#core/api/cardReconciliationRecords.ts'
import { daysBetween } from '#locale/calendar.ts'
import type { Organization } from '../../accounts.ts'
import { companyOf } from '../../company/company.ts'
import { bankStatus } from '../../company/money/calculations.ts'
import { byDate } from '../../company/money/movements.ts'
import type { Settlement } from '../../company/money/records.ts'
import { sumOf } from '../../company/sums.ts'
import { rejectRequest, stateOf } from '../../demo.ts'
import type { Scope } from '../../routes/scopeOf.ts'
import { centsToUnits } from '../../routes/units.ts'
import { type Line, matchProposalsOf, type Proposal } from './proposals.ts'

type State = SettlementMatch['estado']
type Match = Proposal & { state: State }
/** The context of a request, or of a question to the agent. */
type QueryContext = Pick<Scope, 'demo' | 'session' | 'today'>

const STATE_AFTER = new Map<string, State>([
  ['confirmar', 'confirmado'],
  ['rechazar', 'rechazado'],
  ['deshacer', 'auto'],
])

const decisionsOf = stateOf((_: Organization) => new Map<string, State>())

/** Returns the matches, newest first, whatever the scope's period. */
export function matchesOf({ demo, session, matches: isInScope }: Scope): Match[] {
  const decisions = decisionsOf(session.organization, demo)
  return matchProposalsOf(companyOf(session.organization, demo))
    .filter(({ records }) => records.every(isInScope))
    .map((proposal) => ({ ...proposal, state: decisions.get(proposal.id) ?? 'auto' }))
    .sort((a, b) => byDate(b, a))
}

const MAX_MATCHES = 300

/** Returns as many matches as fit into a response: doubtful ones, then those that can be undone, then the newest. */
export function mostUrgentMatches(matches: Match[]): Match[] {
  const rank = ({ state, doubtful }: Match) => (state === 'auto' ? (doubtful ? 0 : 2) : 1)
  return matches
    .toSorted((a, b) => rank(a) - rank(b))
    .slice(0, MAX_MATCHES)
    .sort((a, b) => byDate(b, a))
}

/** Returns the settlements whose match a user rejected. */
export function rejectedSettlements({ demo, session }: QueryContext): Set<unknown> {
  const decisions = decisionsOf(session.organization, demo)
  const proposals = decisions.size ? matchProposalsOf(companyOf(session.organization, demo)) : []
  return new Set(proposals.flatMap(({ id, settlements }) => (decisions.get(id) === 'rechazado' ? settlements : [])))
}

/**
 * Returns a function that looks up a settlement's bank status. If its match was rejected, the payout is expected again.
 */
export function createBankStatusLookup(scope: QueryContext) {
  const rejected = rejectedSettlements(scope)
  return (settlement: Settlement) =>
    bankStatus(rejected.has(settlement) ? { ...settlement, bankedOn: null } : settlement, scope.today)
}

/** Stores a decision, which can arrive twice after a lost response. The opposite decision needs an undo first. */
export function decideMatch({ demo, session }: Scope, match: Match, action: string) {
  const state = STATE_AFTER.get(action) ?? rejectRequest(400, 'Esa acción no existe.')
  if (state !== 'auto' && match.state !== 'auto' && match.state !== state) {
    rejectRequest(409, 'Esa coincidencia ya se resolvió de otra forma. Deshacé primero esa decisión.')
  }
  decisionsOf(session.organization, demo).set(match.id, state)
}

const toMatchItem = ({ label, date, cents }: Line): MatchItem => ({
  etiqueta: label,
  fecha: date,
  importe: centsToUnits(cents),
})

export function matchView({ id, date, tipo, regla, state, doubtful, sides: [a, b] }: Match): SettlementMatch {
  return {
    id,
    tipo,
    regla,
    fecha: date,
    estado: state,
    importe: centsToUnits(sumOf(a, ({ cents }) => cents)),
    confianza: doubtful ? 'media' : 'alta',
    dias: daysBetween(a[0]?.date ?? date, date),
    lados_a: a.map(toMatchItem),
    lados_b: b.map(toMatchItem),
  }
}
