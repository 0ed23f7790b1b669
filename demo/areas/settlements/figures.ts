// Sums of settlements. A sum is null if there are no settlements, or if the user may not see it.
import { hasPermission } from '#core/access.ts'
import type { SettledTotals } from '#core/api/settlementRecords.ts'
import { companyOf } from '../../company/company.ts'
import { deductedCents, feeCents, payoutCents, sumGrossCents } from '../../company/money/calculations.ts'
import type { Settlement } from '../../company/money/records.ts'
import { sumOf } from '../../company/sums.ts'
import type { Scope } from '../../routes/scopeOf.ts'
import { centsToUnits, sumInUnits } from '../../routes/units.ts'
import { createBankStatusLookup } from '../cardReconciliation/matches.ts'
import { percent, seesCosts } from '../cardSales/figures.ts'

export const settlementsOf = ({ session, demo }: Scope) => companyOf(session.organization, demo).money.settlements
export const seesBankData = ({ session }: Scope) => hasPermission(session.user.access, 'ver_conciliacion')

/** Returns a function that gives a settlement's bank status, or null if the user may not see it. */
export const createVisibleStatusLookup = (scope: Scope) =>
  seesBankData(scope) ? createBankStatusLookup(scope) : () => null

/** Returns by how much the net amount is below the gross amount less the deductions. */
export const closingDifference = (settlement: Settlement) =>
  settlement.grossCents - deductedCents(settlement) - payoutCents(settlement)
/** Returns by how much the gross amount is above the sum of its sales. */
export const salesDifference = ({ grossCents, sales }: Settlement) => grossCents - sumGrossCents(sales)

/** Returns the sum of the net amounts. As in the payouts, a settlement without one adds nothing. */
export const sumNet = (settlements: Settlement[]) =>
  settlements.length ? sumInUnits(settlements.map(({ netCents }) => netCents)) : null

export function settlementTotals(scope: Scope, settlements: Settlement[]): SettledTotals {
  const gross = sumGrossCents(settlements)
  const deducted = sumOf(settlements, deductedCents)
  const fees = sumOf(settlements, feeCents)
  const cost = (figure: number | null) => (settlements.length && seesCosts(scope) ? figure : null)
  return {
    liquidaciones: settlements.length,
    bruto_liquidado: settlements.length ? centsToUnits(gross) : null,
    neto_liquidado: sumNet(settlements),
    total_descontado: cost(centsToUnits(deducted)),
    comisiones: cost(centsToUnits(fees)),
    impuestos: cost(centsToUnits(deducted - fees)),
    alicuota_efectiva: cost(percent(deducted, gross)),
  }
}
