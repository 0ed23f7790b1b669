import type { MatchItem, SettlementMatch } from '#core/api/cardReconciliationRecords.ts'
import { daysBetween } from '#locale/calendar.ts'
import type { Organization } from '../../accounts.ts'
import { companyOf } from '../../company/company.ts'
import { bankStatus } from '../../company/money/calculations.ts'
import { compareByDate } from '../../company/money/movements.ts'
import type { Settlement } from '../../company/money/records.ts'
import { sumOf } from '../../company/sums.ts'
import { rejectRequest, statePerOwner } from '../../demo.ts'
import type { Scope } from '../../routes/scopeOf.ts'
import { centsToUnits } from '../../routes/units.ts'
import { type MatchLine, type MatchProposal, proposeAllMatches } from './proposals.ts'

type State = SettlementMatch['estado']
type Match = MatchProposal & { state: State }
/** The context of a request, or of a question to the agent. */
type QueryContext = Pick<Scope, 'demo' | 'session' | 'today'>

const STATE_AFTER = new Map<string, State>([
  ['confirmar', 'confirmado'],
  ['rechazar', 'rechazado'],
  ['deshacer', 'auto'],
])

const decisionsOf = statePerOwner((_: Organization) => new Map<string, State>())

/** Returns the matches, newest first, whatever the scope's period. */
export function matchesOf({ demo, session, matches: isInScope }: Scope): Match[] {
  const decisions = decisionsOf(session.organization, demo)
  return proposeAllMatches(companyOf(session.organization, demo))
    .filter(({ records }) => records.every(isInScope))
    .map((proposal) => ({ ...proposal, state: decisions.get(proposal.id) ?? 'auto' }))
    .sort((a, b) => compareByDate(b, a))
}

const MAX_MATCHES = 300

/**
 * Returns the matches for a response, newest first. If there are too many, keeps the doubtful ones, then those that a
 * user has decided and may want to undo, then the newest.
 */
export function mostUrgentMatches(matches: Match[]): Match[] {
  const rank = ({ state, doubtful }: Match) => (state === 'auto' ? (doubtful ? 0 : 2) : 1)
  return matches
    .toSorted((a, b) => rank(a) - rank(b))
    .slice(0, MAX_MATCHES)
    .sort((a, b) => compareByDate(b, a))
}

/** Returns the settlements whose match a user rejected. */
export function rejectedSettlements({ demo, session }: QueryContext): Set<unknown> {
  const decisions = decisionsOf(session.organization, demo)
  const proposals = decisions.size ? proposeAllMatches(companyOf(session.organization, demo)) : []
  return new Set(proposals.flatMap(({ id, settlements }) => (decisions.get(id) === 'rechazado' ? settlements : [])))
}

/**
 * Returns a function that looks up a settlement's bank status. If the user has rejected the settlement's match, the
 * payout is expected again.
 */
export function createBankStatusLookup(scope: QueryContext) {
  const rejected = rejectedSettlements(scope)
  return (settlement: Settlement) =>
    bankStatus(rejected.has(settlement) ? { ...settlement, bankedOn: null } : settlement, scope.today)
}

/**
 * Stores a user's decision. The same decision can arrive twice after a lost response. To choose the opposite, the user
 * has to undo the decision first.
 */
export function decideMatch({ demo, session }: Scope, match: Match, action: string) {
  const state = STATE_AFTER.get(action) ?? rejectRequest(400, 'Esa acción no existe.')
  if (state !== 'auto' && match.state !== 'auto' && match.state !== state) {
    rejectRequest(409, 'Esa coincidencia ya se resolvió de otra forma. Deshacé primero esa decisión.')
  }
  decisionsOf(session.organization, demo).set(match.id, state)
}

const toMatchItem = ({ label, date, cents }: MatchLine): MatchItem => ({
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
