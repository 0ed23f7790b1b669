// Sums of settlements. A sum is null if there are no settlements, or if the user may not see it.
import { hasPermission } from '#core/access.ts'
import type { SettledTotals } from '#core/api/settlementRecords.ts'
import { companyOf } from '../../company/company.ts'
import { payoutCents, sumDeductedCents, sumFeeCents, sumGrossCents } from '../../company/money/calculations.ts'
import type { Settlement } from '../../company/money/records.ts'
import { sumOf } from '../../company/sums.ts'
import type { Scope } from '../../routes/scopeOf.ts'
import { centsToUnits, sumInUnits } from '../../routes/units.ts'
import { createBankStatusLookup } from '../cardReconciliation/matches.ts'
import { maySeeCosts, percent } from '../cardSales/figures.ts'

export const settlementsOf = ({ session, demo }: Scope) => companyOf(session.organization, demo).money.settlements
export const maySeeBankData = ({ session }: Scope) => hasPermission(session.user.access, 'ver_conciliacion')

/** Returns a function that returns a settlement's bank status, or null if the user may not see it. */
export const createVisibleStatusLookup = (scope: Scope) =>
  maySeeBankData(scope) ? createBankStatusLookup(scope) : () => null

/** Returns the gross amount less the deductions and the net amount. The result is 0 if the settlement adds up. */
export const unexplainedDifference = (settlement: Settlement) =>
  settlement.grossCents - sumDeductedCents(settlement) - payoutCents(settlement)
/** Returns the gross amount less the sum of the settlement's sales. */
export const differenceFromSales = ({ grossCents, sales }: Settlement) => grossCents - sumGrossCents(sales)

/** Returns the sum of the net amounts. A settlement without a net amount adds nothing. */
export const sumNetAmounts = (settlements: Settlement[]) =>
  settlements.length ? sumInUnits(settlements.map(({ netCents }) => netCents)) : null

export function settlementTotals(scope: Scope, settlements: Settlement[]): SettledTotals {
  const gross = sumGrossCents(settlements)
  const deducted = sumOf(settlements, sumDeductedCents)
  const fees = sumOf(settlements, sumFeeCents)
  const cost = (figure: number | null) => (settlements.length && maySeeCosts(scope) ? figure : null)
  return {
    liquidaciones: settlements.length,
    bruto_liquidado: settlements.length ? centsToUnits(gross) : null,
    neto_liquidado: sumNetAmounts(settlements),
    total_descontado: cost(centsToUnits(deducted)),
    comisiones: cost(centsToUnits(fees)),
    impuestos: cost(centsToUnits(deducted - fees)),
    alicuota_efectiva: cost(percent(deducted, gross)),
  }
}
